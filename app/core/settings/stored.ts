import { getLocalStorageBoolean, getLocalStorageItem, setLocalStorageItem } from '../util/storage';

export const storedFlag = getLocalStorageBoolean;
/** For a flag that older versions stored as other JSON values. */
export function storedJsonFlag(key: string, byDefault: boolean): boolean {
  try {
    const value: unknown = JSON.parse(getLocalStorageItem(key) ?? String(byDefault));
    return !!value;
  } catch {
    return byDefault;
  }
}
export const storedText = (key: string, byDefault: string) => getLocalStorageItem(key) || byDefault;
/** 0 and what is no number give the default. */
export const storedNumber = (key: string, byDefault: number) => Number(getLocalStorageItem(key)) || byDefault;
/** A text that is none of the options gives the default. */
export const storedOption = <T extends string>(key: string, options: readonly T[], byDefault: T): T =>
  options.find((option) => option === getLocalStorageItem(key)) ?? byDefault;

/** Writes only what is new: other tabs would take the same text, written again, for a change that comes after their own. */
export function store(key: string, value: string | number | boolean): void {
  if (getLocalStorageItem(key) !== String(value)) setLocalStorageItem(key, String(value));
}
