import { ENABLE_HOME, HOME_PATH, STORAGE_KEYS } from '../../core/constants';
import { DocType } from '../../core/enums';
import { MainScreen } from '../../core/main-screen';
import { getLocalStorageItem, getLocalStorageObject } from '../../core/util/storage';
import type { RootStore } from '../../root/root-store';
import { parseSearchParams } from '../../search/search-params';
import type { ShownItem } from '../screen/screen-address';
import type { Fetched } from './start';

interface Restored {
  fetched: Fetched;
  shown?: [MainScreen, ShownItem] | null;
}

/** How a document that was open last time is found again: its list has to be there first. */
const finders: Record<string, (root: RootStore, id: string) => Promise<Restored>> = {
  async [DocType.notes]({ notes }, id) {
    let hasList = true;
    await notes.fetchNotes(() => {
      hasList = false;
    });
    const note = notes.findNoteByUuid(id);
    return { fetched: { notes: hasList }, shown: note && [MainScreen.EDIT_NOTE, note] };
  },
  async [DocType.pdfs]({ pdfs, pdfViewByImages }, id) {
    await pdfs.fetchPdfs();
    const pdf = pdfs.findPdfById(id);
    if (pdf) pdfViewByImages.lastOpenedPdfPages = getLocalStorageObject(STORAGE_KEYS.lastOpenedPdfPages) as Record<string, number>;
    return { fetched: { pdfs: true }, shown: pdf && [MainScreen.PDF, pdf] };
  },
  async [DocType.kivos]({ kivos }, id) {
    await kivos.fetchKivos();
    const kivo = await kivos.fetchKivoById(id);
    return { fetched: { kivos: true }, shown: kivo && [MainScreen.KIVO, kivo] };
  },
};

const homePages = new RegExp(`^(/search|${HOME_PATH})(\\?|$)`);

async function find(root: RootStore): Promise<Restored> {
  const page = getLocalStorageItem(STORAGE_KEYS.lastOpenedPageURL) ?? '';
  if (ENABLE_HOME && homePages.test(page)) {
    return { fetched: {}, shown: [MainScreen.HOME, parseSearchParams(page.split('?')[1] ?? '')] };
  }
  const [, owner, kind = '', id] = page.split(/[/?]/);
  const finder = finders[kind];
  if (owner !== root.user.userName || !id || !finder) return { fetched: {} };
  return finder(root, id);
}

/** Opens the page that was open last time, or the home page. Tells which lists it had to load for that. */
export async function restoreLastPage(root: RootStore): Promise<Fetched> {
  // The store whose list failed has told the user; the page must come up in any case.
  const { fetched, shown } = await find(root).catch((): Restored => ({ fetched: {} }));
  const [screen, item] = shown ?? [MainScreen.HOME, {}];
  root.uiStore.screen.syncURL(screen, item);
  return fetched;
}
