import { useEffect } from 'react';
import { useStores } from '../core/use-stores';

/** Stands in for the application until its texts are there. The host page's loader shows meanwhile. */
export function SuspensePlaceholder() {
  const { uiStore } = useStores();
  useEffect(() => {
    uiStore.onSuspensePlaceholderDidMount();
    return uiStore.onSuspensePlaceholderWillUnmount;
  }, [uiStore]);
  return null;
}
