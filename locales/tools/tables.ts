import { readdirSync, readFileSync, writeFileSync } from 'node:fs';

export type Table = Record<string, string | Record<string, string>>;

const folder = new URL('../', import.meta.url);
const file = (code: string) => new URL(`${code}/translation.json`, folder);

export const languagesWithTable = (): string[] =>
  readdirSync(folder, { withFileTypes: true }).flatMap((entry) => (entry.isDirectory() && /^[a-z]{2}$/.test(entry.name) ? entry.name : []));

export const readTableText = (code: string): string => readFileSync(file(code), 'utf8');
export const readTable = (code: string): Table => JSON.parse(readTableText(code));

/** No-break spaces, and the marks that keep Latin words in order among Urdu ones: nobody would see them in a table. */
const invisible = /[\u00a0\u202f\u2066-\u2069]/g;
const escaped = (sign: string) => `\\u${sign.charCodeAt(0).toString(16).padStart(4, '0')}`;
export const tableText = (table: Table): string => `${JSON.stringify(table, null, 2).replace(invisible, escaped)}\n`;
export const writeTable = (code: string, table: Table): void => writeFileSync(file(code), tableText(table));

/** Every text with its full key, groups joined by a dot. */
export const entriesOf = (table: Table): [key: string, text: string][] =>
  Object.entries(table).flatMap(([key, value]) =>
    typeof value === 'string'
      ? [[key, value]]
      : Object.entries(value).map(([member, text]): [string, string] => [`${key}.${member}`, text]),
  );
