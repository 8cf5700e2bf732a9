import { setTabItem, takeTabItem } from '../util/storage';

const KEY = 'addressAfterSignIn';
const documents = /^\/[^/]+\/(notes|articles|pdfs|kivos)\/[^/]/;

/**
 * The account site leads back to the first page. So the tab remembers the document that it showed, or was asked for. A user
 * who was signed in may have text waiting there; somebody else has no business with it.
 */
export function keepAddress(userID?: number): void {
  const address = location.pathname + location.search;
  if (documents.test(address)) setTabItem(KEY, JSON.stringify({ address, userID }));
}

/** Only once. */
export function takeKeptAddress(userID?: number): string | undefined {
  const text = takeTabItem(KEY);
  if (text === null) return;
  const kept = JSON.parse(text) as { address: string; userID?: number };
  return kept.userID === undefined || kept.userID === userID ? kept.address : undefined;
}
