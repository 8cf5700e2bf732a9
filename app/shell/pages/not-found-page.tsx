import { useEffect } from 'react';
import { useAddress } from '../../core/router/router';
import { useStores } from '../../core/use-stores';
import { ResultPage } from './result-page';

const NOT_FOUND = '/not-found';

/** What wasn't found, for the sentence "Sorry, ... you visited does not exist." */
export function missingThing(pathname: string, search: string): string {
  const params = new URLSearchParams(search);
  const doc = params.get('doc');
  const named = (kind: string, name: string) => (name.startsWith(NOT_FOUND) ? kind : `${kind} "${name}"`);
  if (!doc) return named('the page', pathname);
  const type = params.get('docType');
  // The kind of a document that never loaded is unknown and arrives as this text.
  const known = type && type !== 'undefined';
  return named(`the ${known ? type[0].toUpperCase() + type.slice(1) : 'document'}`, doc);
}

export default function NotFoundPage() {
  const { uiStore } = useStores();
  const { pathname, search } = useAddress();
  useEffect(() => {
    uiStore.onNotFoundDidMount();
    return uiStore.onNotFoundWillUnmount;
  }, [uiStore]);
  return <ResultPage title="404">Sorry, {missingThing(pathname, search)} you visited does not exist.</ResultPage>;
}
