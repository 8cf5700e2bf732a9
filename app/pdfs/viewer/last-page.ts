import { STORAGE_KEYS } from '../../core/constants';
import { getLocalStorageObject, setLocalStorageItem } from '../../core/util/storage';

const KEY = STORAGE_KEYS.lastOpenedPdfPages;

/** Where each PDF was last read. */
export const storedPages = () => getLocalStorageObject<Record<string, unknown>>(KEY);
export const storePage = (pdfId: string, page: number) => setLocalStorageItem(KEY, JSON.stringify({ ...storedPages(), [pdfId]: page }));
