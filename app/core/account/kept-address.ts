import { appHistory } from '../router/app-history';
import { setTabItem, takeTabItem } from '../util/storage';

const KEY = 'addressAfterSignIn';
const documents = /^\/[^/]+\/(notes|articles|pdfs|kivos)\/[^/]/;

/**
 * The account site leads back to the first page. So the tab remembers the document that it showed, or was asked for. A user
 * who was signed in may have text waiting there; somebody else has no business with it.
 */
export function keepAddress(email?: string): void {
  const address = location.pathname + location.search;
  if (documents.test(address)) setTabItem(KEY, JSON.stringify({ address, email }));
}

/** For a page that starts: as if it had been opened at the document's address. Whoever opens the first page later means that one. */
export function returnToKeptAddress(email?: string): void {
  const text = takeTabItem(KEY);
  if (text === null || location.pathname !== '/') return;
  const kept = JSON.parse(text) as { address: string; email?: string };
  if (!kept.email || kept.email === email) appHistory.replace(kept.address);
}
