import { readdirSync, readFileSync, writeFileSync } from 'node:fs';

export type Table = Record<string, string | Record<string, string>>;

const folder = new URL('../', import.meta.url);
const file = (code: string) => new URL(`${code}/translation.json`, folder);

export const languagesWithTable = (): string[] =>
  readdirSync(folder, { withFileTypes: true }).flatMap((entry) => (entry.isDirectory() && /^[a-z]{2}$/.test(entry.name) ? entry.name : []));

export const readTableText = (code: string): string => readFileSync(file(code), 'utf8');
export const readTable = (code: string): Table => JSON.parse(readTableText(code));

/** No-break spaces are written as escapes: in a table they would look like blanks. */
export const tableText = (table: Table): string => `${JSON.stringify(table, null, 2).replaceAll('\u00a0', '\\u00a0')}\n`;
export const writeTable = (code: string, table: Table): void => writeFileSync(file(code), tableText(table));

/** Every text with its full key, groups joined by a dot. */
export const entriesOf = (table: Table): [key: string, text: string][] =>
  Object.entries(table).flatMap(([key, value]) =>
    typeof value === 'string'
      ? [[key, value]]
      : Object.entries(value).map(([member, text]): [string, string] => [`${key}.${member}`, text]),
  );
