import { appHistory } from '../../core/router/app-history';
import { extractTrailingUuid } from '../../core/util/slugs';

/**
 * Addresses that people pass on carry a note's title, the pages' own only its id. The page takes its own before anything is
 * loaded, and the route then asks again: later the note would be loaded a second time, and the way back would lead here again.
 */
export function takesOwnAddress(): boolean {
  const { pathname, search, hash } = location;
  const own = pathname.split('/').map(extractTrailingUuid).join('/');
  if (own === pathname) return false;
  appHistory.replace(own + search + hash);
  return true;
}
