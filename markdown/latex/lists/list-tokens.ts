import { type BlockState, type InlineRule, optionsOf, type Token } from '../../engine/framework';
import { pushText } from '../../engine/rules/document-lines';
import { codeSpans, fencedCode } from '../code';
import { pushBody } from '../copy-tokens';
import { getTheoremEnvironment } from '../theorems/numbering';
import { list_begin_inline, list_close_inline, list_item_inline, list_setcounter_inline } from './inline-rules';
import { changeLabels, type LabelTables, labelTables } from './label-styles';

const listCommands: InlineRule[] = [list_begin_inline, list_item_inline, list_close_inline, list_setcounter_inline];

/**
 * Cuts a line of a list at its commands. The text between them is parsed with that of all other blocks, so that formulas and
 * footnotes are numbered in their turn.
 */
function cut(state: BlockState, text: string): Token[] {
  const tokens: Token[] = [];
  const inline = new state.md.inline.State(text, state.md, state.env, tokens);
  const codeAt = codeSpans(text);
  const take = (end: number) => {
    inline.pending += text.slice(inline.pos, end);
    inline.pos = end;
  };
  state.env.isBlock = true;
  for (let pos = text.indexOf('\\'); pos >= 0; pos = text.indexOf('\\', inline.pos)) {
    take(pos);
    const code = codeAt(pos);
    // The backslash takes the next character with it: two of them begin no command.
    if (code || !listCommands.some((rule) => rule(inline, false))) take(code?.posEnd ?? pos + 2);
  }
  state.env.isBlock = false;
  take(text.length);
  if (inline.pending) inline.pushPending();
  return tokens;
}

const blockEnvironments = ['center', 'left', 'right', 'table', 'figure', 'tabular', 'proof'];

/** Whether a text holds what only block rules read. */
const needsBlocks = (text: string): boolean =>
  text.includes('`') ||
  [...text.matchAll(/\\begin\s*\{([^{}]*)\}/g)].some(([, name]) => blockEnvironments.includes(name) || getTheoremEnvironment(name));

/** How many letters a label shows. */
const lengthOf = (tokens: Token[]): number =>
  tokens.reduce((sum, { type, content, children }) => sum + (type === 'text' ? content.length : lengthOf(children ?? [])), 0);

interface OpenList {
  token: Token;
  type: 'itemize' | 'enumerate';
  /** What the next item is numbered by \setcounter. */
  startValue?: number;
}

/** The text of an item, or text that stands between items. */
interface Piece {
  item?: Token;
  firstLine: number;
  bMarks: number;
  lines: string[];
}

/** Makes the tokens of one list, with all lists in it, from its lines. */
export class ListTokens {
  private readonly open: OpenList[] = [];
  private readonly tables: LabelTables;
  private readonly isCode = fencedCode();
  private piece?: Piece;
  private widestLabel = 0;

  constructor(
    private readonly state: BlockState,
    private readonly firstLine: number,
  ) {
    this.tables = labelTables(state);
  }

  /** Lines are counted in the document, also where one of its blocks is rendered by itself. */
  private linesOf(first: number, end: number): [number, number] {
    const { startLine = 0 } = optionsOf(this.state.md).renderElement ?? {};
    return [first + startLine, end + startLine];
  }

  openList(type: OpenList['type'], line: number): Token {
    this.flush();
    const token: Token = this.state.push(`${type}_list_open`, type === 'itemize' ? 'ul' : 'ol', 1);
    Object.assign(token, this.tables, { map: line === this.firstLine ? this.linesOf(line, line + 1) : null });
    this.open.push({ token, type });
    return token;
  }

  private closeList(): void {
    this.flush();
    const { type } = this.open.pop() as OpenList;
    this.state.push(`${type}_list_close`, type === 'itemize' ? 'ul' : 'ol', -1);
  }

  /** Closes all lists that are still open. */
  end(line: number): void {
    while (this.open.length > 1) this.closeList();
    const { token } = this.open[0];
    this.closeList();
    token.map = this.linesOf(this.firstLine, line + 1);
    if (this.widestLabel > 3) token.attrSet('data-padding-inline-start', String(14 * this.widestLabel));
  }

  /** Takes a line, or what of it belongs to the list. `bMarks` is the place of the text on its line. */
  add(text: string, line: number, bMarks: number): void {
    changeLabels(text);
    if (this.isCode(text) || !text.trim()) {
      this.addText(text, line);
      return;
    }
    for (const token of cut(this.state, text)) {
      if (token.type === 'text') {
        if (token.content.trim()) this.addText(token.content, line);
      } else if (token.type === 'item_inline') this.startItem(token, text, line, bMarks);
      else if (token.type === 'setcounter') this.open[this.open.length - 1].startValue = Number(token.content);
      else if (token.nesting > 0) this.openList(token.tag === 'ul' ? 'itemize' : 'enumerate', line);
      else if (this.open.length > 1) this.closeList();
    }
  }

  private addText(text: string, line: number): void {
    if (!this.piece && !text.trim()) return;
    this.piece ??= { firstLine: line, bMarks: 0, lines: [] };
    const { lines, firstLine } = this.piece;
    lines[line - firstLine] = (lines[line - firstLine] ?? '') + text;
  }

  private startItem(item: Token, text: string, line: number, bMarks: number): void {
    this.flush();
    const { start_content, end } = item.inlinePos;
    this.piece = { item, firstLine: line, bMarks: bMarks + start_content, lines: [text.slice(start_content, end)] };
    this.widestLabel = Math.max(this.widestLabel, lengthOf(item.markerTokens ?? []));
  }

  /** Makes tokens of the text that was collected. */
  private flush(): void {
    const { state, piece } = this;
    this.piece = undefined;
    if (!piece) return;
    const { item, firstLine, bMarks, lines } = piece;
    const text = lines.join('\n');
    const map = this.linesOf(firstLine, firstLine + lines.length);
    const isBlock = needsBlocks(text);
    if (!item) {
      if (isBlock) pushBody(state, { lines, firstLine, bMarks });
      else pushText(state, text.trim(), map);
    } else if (isBlock) {
      this.describe(item, state.push('latex_list_item_open', 'li', 1), map);
      pushBody(state, { lines, firstLine, bMarks });
      state.push('latex_list_item_close', 'li', -1);
    } else {
      const token: Token = state.push('item_inline', 'li', 0);
      this.describe(item, token, map);
      const content = text.trim();
      Object.assign(token, { content, children: [], bMarks: bMarks + text.indexOf(content) });
    }
  }

  /** Gives an item what its list and its label say of it. */
  private describe({ marker, markerTokens }: Token, token: Token, map: [number, number]): void {
    const list = this.open[this.open.length - 1];
    Object.assign(token, this.tables, { map, parentType: list.type, ...(markerTokens && { marker, markerTokens }) });
    if (list.startValue === undefined) return;
    token.startValue = list.startValue;
    token.attrSet('value', String(list.startValue));
    list.startValue = undefined;
  }
}
