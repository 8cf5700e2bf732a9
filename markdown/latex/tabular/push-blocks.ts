import { type BlockState, optionsOf, type Token } from '../../engine/framework';
import { pushText } from '../../engine/rules/document-lines';
import { StatePushIncludeGraphics } from '../floats/graphics';
import { restore } from '../text/placeholders';
import { ParseTabular } from './parse-tabular';
import { type Piece, parseInlineTabular } from './pieces';

type Lines = [start: number, end: number];

const openDiv = (state: BlockState, map: Lines, attrs: [string, string][] | null = null): Token =>
  Object.assign(state.push('paragraph_open', 'div', 1), { map, attrs });
const closeDiv = (state: BlockState): Token => state.push('paragraph_close', 'div', -1);

/** Pushes a text as a paragraph. */
export function StatePushDiv(state: BlockState, startLine: number, endLine: number, text: string): void {
  state.line = endLine;
  openDiv(state, [startLine, endLine]);
  pushText(state, text, [startLine, endLine]);
  closeDiv(state);
}

function pushError(state: BlockState, map: Lines, message: string, source: string): void {
  const { parserErrors = 'show' } = optionsOf(state.md);
  const attributes: Record<string, [string, string][]> = { show: [['class', 'math-error ']], hide: [['style', 'display: none;']] };
  openDiv(state, map, attributes[parserErrors] ?? null);
  pushText(state, parserErrors === 'show' ? `Tabular parse error: ${message},\n` : '', map);
  state.push('text', '', 0).content = source;
  closeDiv(state);
}

/** What the rules for formulas need to know in a cell: whether the texts of the table are asked for, and that it lies in another one. */
export function cellFlags({ outMath = {} }: ReturnType<typeof optionsOf>) {
  const { include_tsv, include_csv, include_table_markdown, table_markdown } = outMath;
  return { tabulare: !!(include_tsv || include_csv || (include_table_markdown && table_markdown?.math_as_ascii)) };
}

function pushTable(state: BlockState, { align, content }: Piece & { type: 'tabular' }, map: Lines): void {
  const options = optionsOf(state.md);
  const children = ParseTabular(content, 0, align, options);
  // `\\` stands in a cell only within a group, where it breaks the line.
  const flags = { ...cellFlags(options), subTabular: false, doubleSlashToSoftBreak: true };
  const nestedFlags = { ...flags, subTabular: true };
  for (const record of children) {
    if (record.token === 'inline_decimal') continue;
    record.children = [];
    if (record.token === 'inline') Object.assign(record, { block: true, envToInline: record.type === 'subTabular' ? nestedFlags : flags });
  }
  Object.assign(state.push('tabular', '', 0), { content: restore(content), children, map, bMarks: 0 });
}

/**
 * Pushes the tables of a text with what stands around them, or a note on why they can't be read. False when there are none, or when
 * something went wrong: the text is then left to other rules as if nothing had been tried.
 */
export function StatePushTabularBlock(state: BlockState, startLine: number, endLine: number, text: string, align: string): boolean {
  const before = { line: state.line, level: state.level, tokens: state.tokens.length };
  try {
    const found = parseInlineTabular(text);
    if (!found) return false;
    state.line = endLine;
    const map: Lines = [startLine, endLine];
    if ('error' in found) {
      pushError(state, map, found.error, text);
      return true;
    }
    openDiv(state, map, [['class', 'table_tabular'], ...(align ? [['style', `text-align: ${align}`] as [string, string]] : [])]);
    for (const piece of found.pieces) {
      if (piece.type === 'tabular') pushTable(state, piece, map);
      else StatePushIncludeGraphics(state, piece.content, '');
    }
    closeDiv(state);
    return true;
  } catch (error) {
    console.log('[QMD]=>[StatePushTabularBlock]=>ERROR=>', error);
    console.log('[QMD]=>[StatePushTabularBlock]=>ERROR=>content=>', text);
    Object.assign(state, { line: before.line, level: before.level });
    state.tokens.length = before.tokens;
    return false;
  }
}
