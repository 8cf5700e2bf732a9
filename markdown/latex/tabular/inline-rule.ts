import { type InlineRule, type InlineState, optionsOf, Token } from '../../engine/framework';
import { getInlineCodeListFromString } from '../../engine/scan/code-spans';
import { rememberRecent } from '../../engine/scan/recent';
import { ParseTabular } from './parse-tabular';
import { parseInlineTabular } from './pieces';
import { cellFlags } from './push-blocks';
import type { TTokenTabular } from './records';

const markers = /\\(begin|end)\s*\{tabular\}/g;

/** Where each table of a text ends, by its beginning. */
const tableEnds = rememberRecent((text: string) => {
  const ends = new Map<number, number>();
  const open: number[] = [];
  const spans = getInlineCodeListFromString(text);
  let span = 0;
  for (const { 0: marker, 1: command, index } of text.matchAll(markers)) {
    while (spans[span]?.posEnd <= index) span++;
    if (spans[span]?.posStart < index) continue;
    if (command === 'begin') open.push(index);
    else if (open.length > 0) ends.set(open.pop() as number, index + marker.length);
  }
  return ends;
});

/** Turns the record of a number into one of inline content, as every other cell is one. */
export function inlineDecimalParse(cell: Token): Token {
  const { content, ascii, ascii_tsv, ascii_csv, ascii_md } = cell;
  const number = Object.assign(new Token('inline_decimal', '', 0), { content, ascii, ascii_tsv, ascii_csv, ascii_md, latex: ascii });
  return Object.assign(cell, { token: 'inline', tag: '', children: [number] });
}

function parseCells({ md, env }: InlineState, records: TTokenTabular[]): void {
  const { tabulare, subTabular, doubleSlashToSoftBreak } = env;
  try {
    Object.assign(env, { tabulare: tabulare || cellFlags(optionsOf(md)).tabulare, doubleSlashToSoftBreak: true });
    for (const record of records) {
      if (record.token === 'inline_decimal') inlineDecimalParse(record);
      else if (record.token === 'inline') {
        env.subTabular = subTabular || record.type === 'subTabular';
        record.children = [];
        md.inline.parse(record.content, md, env, record.children);
      }
    }
  } finally {
    Object.assign(env, { tabulare, subTabular, doubleSlashToSoftBreak });
  }
}

/** A table in running text, in a caption or in the cell of another one. */
export const inlineTabular: InlineRule = (state, silent) => {
  const { src, pos, md } = state;
  if (!src.startsWith('\\begin', pos)) return false;
  const end = tableEnds(src).get(pos);
  if (end === undefined) return false;
  if (!silent) {
    try {
      const content = src.slice(pos, end);
      const found = parseInlineTabular(content);
      if (!found || 'error' in found) return false;
      const children = found.pieces.flatMap((piece) =>
        piece.type === 'tabular' ? ParseTabular(piece.content, 0, piece.align, optionsOf(md)) : [],
      );
      parseCells(state, children);
      Object.assign(state.push('tabular_inline', '', 0), { content, children });
    } catch (error) {
      // One exception here would blank the document. The table stays as text.
      console.log('[QMD]=>[inlineTabular]=>ERROR=>', error);
      return false;
    }
  }
  state.pos = end;
  return true;
};
