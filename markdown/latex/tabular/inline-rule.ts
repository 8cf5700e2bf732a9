import { type InlineRule, type InlineState, optionsOf, Token } from '../../engine/framework';
import { addAttributesToParentToken } from '../../engine/tokens';
import { getSubCode } from '../text/placeholders';
import { ParseTabular } from './parse-tabular';
import { tableAt } from './pieces';
import type { TTokenTabular } from './records';

/** Turns the record of a number into one of inline content, as every other cell is one. */
export function inlineDecimalParse(cell: Token): Token {
  const { content, ascii, ascii_tsv, ascii_csv, ascii_md } = cell;
  const number = Object.assign(new Token('inline_decimal', '', 0), { content, ascii, ascii_tsv, ascii_csv, ascii_md, latex: ascii });
  return Object.assign(cell, { token: 'inline', tag: '', children: [number] });
}

/** What the rules for formulas and for line breaks need to know in a cell. */
function cellFlags({ md, env }: InlineState) {
  const { include_tsv, include_csv, include_table_markdown, table_markdown } = optionsOf(md).outMath ?? {};
  const isWantedAsText = include_tsv || include_csv || (include_table_markdown && table_markdown?.math_as_ascii);
  // `\\` stands in a cell only within a group, where it breaks the line.
  return { tabulare: env.tabulare || !!isWantedAsText, subTabular: !!env.subTabular, doubleSlashToSoftBreak: true };
}

function parseCells(state: InlineState, records: TTokenTabular[]): void {
  const { md, env } = state;
  const { tabulare, subTabular, doubleSlashToSoftBreak } = env;
  Object.assign(env, cellFlags(state));
  try {
    records.forEach((record, i) => {
      if (record.token === 'inline_decimal') inlineDecimalParse(record);
      if (record.token !== 'inline' || record.children) return;
      env.subTabular = subTabular || record.type === 'subTabular';
      record.children = [];
      md.inline.parse(record.content, md, env, record.children);
      addAttributesToParentToken(records[i - 1], record);
    });
  } finally {
    Object.assign(env, { tabulare, subTabular, doubleSlashToSoftBreak });
  }
}

/** A table, by itself or in running text, in a caption or in a cell of another one. */
export const inlineTabular: InlineRule = (state, silent) => {
  const { src, pos, md } = state;
  if (!src.startsWith('\\begin', pos)) return false;
  const table = tableAt(src, pos);
  if (!table) return false;
  if (!silent) {
    const content = src.slice(pos, table.end);
    try {
      const children = ParseTabular(getSubCode(table.body), table.specification, optionsOf(md));
      parseCells(state, children);
      Object.assign(state.push('tabular_inline', '', 0), { content, children });
    } catch (error) {
      // One exception here would blank the document. The table is shown as it is written.
      console.log('[QMD]=>[inlineTabular]=>ERROR=>', error);
      state.push('text', '', 0).content = content;
    }
  }
  state.pos = table.end;
  return true;
};
