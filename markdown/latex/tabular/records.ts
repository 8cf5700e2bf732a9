import { Token } from '../../engine/framework';

/**
 * One record of a table. Records stand in a flat list: the parts of the HTML table, opened and closed, and between them what is in
 * the cells. `token` is the record's kind; `type` differs from it only for a cell that holds a table.
 */
export interface TTokenTabular extends Token {
  token: string;
  /** Nesting: 1 opens, -1 closes, 0 is content. */
  n: number;
  /** On "table_open": the alignments of the columns, for the table as Markdown. */
  latex?: string;
  /** On "table_open": how many columns the table has. */
  columns?: number;
  /** On a nested table: the tables around the one that it stands in. */
  parents?: string[];
}

const record = (token: string, tag: string, n: 1 | 0 | -1, fields: object = {}): TTokenTabular =>
  Object.assign(new Token(token, tag, n), { token, n }, fields) as TTokenTabular;

export const open = (tag: string, attrs: [string, string][] | null = null, fields?: object): TTokenTabular =>
  record(`${tag}_open`, tag, 1, { attrs, ...fields });
export const close = (tag: string): TTokenTabular => record(`${tag}_close`, tag, -1);
export const inline = (content: string, fields?: object): TTokenTabular => record('inline', '', 0, { content, ...fields });

/** A number in a column of numbers. The texts of the table use it without its fills. */
export const decimal = (content: string, number: string): TTokenTabular =>
  record('inline_decimal', '', 0, { content, ascii: number, ascii_tsv: number, ascii_csv: number, ascii_md: number, latex: number });
