import type { Token } from '../../engine/framework';

/** A note of the document, a mark without text, or a text without mark. The order of the registry decides the numbers. */
export interface Footnote {
  id: number;
  /** Notes of Markdown have a type of their own: their text may be defined elsewhere, under their label. */
  type: 'footnote' | 'footnotemark' | 'footnotetext' | 'blfootnotetext' | 'markdown';
  content: string;
  tokens: Token[];
  /** The number that the author gave, as written. */
  numbered?: string;
  /** Whether the tokens are blocks. */
  isBlock: boolean;
  /** A text that no numbered note precedes shows no number. */
  nonumbers: boolean;
  /** Of a text: the mark that it belongs to. Of a mark: its text. */
  markerId?: number;
  textId?: number;
  label?: string;
  /** How often the label is referred to. */
  count?: number;
  /** The text in the list of notes, when it is running text: its words keep the places that they have in the document. */
  text?: Token;
  /** How many numbers were given up to here. */
  counter_footnote: number;
}

interface Registry {
  list: Footnote[];
  /** The last mark of each number, and the last without one. */
  marks: Map<string | undefined, Footnote>;
  /** Whether a number was given yet. */
  isCounting: boolean;
}
type State = { env: { qmd_footnotes?: Partial<Registry> } };

function registryOf({ env }: State): Registry {
  env.qmd_footnotes ??= {};
  const { list = [], marks = new Map(), isCounting = false } = env.qmd_footnotes;
  return Object.assign(env.qmd_footnotes, { list, marks, isCounting });
}

export const isText = ({ type }: Footnote): boolean => type === 'footnotetext' || type === 'blfootnotetext';

/** Adds a note to the registry. Its token keeps it: renderers may get another environment. */
export function addFootnote(state: State, token: Token, type: Footnote['type'], note: Partial<Footnote>): Footnote {
  const registry = registryOf(state);
  const { list, marks } = registry;
  const footnote = { content: '', tokens: [], isBlock: false, nonumbers: false, counter_footnote: 0, ...note, type, id: list.length };
  list.push(footnote);
  if (type === 'footnotemark') marks.set(footnote.numbered, footnote);
  if (footnote.numbered === undefined && !isText(footnote)) registry.isCounting = true;
  token.footnote = footnote;
  return footnote;
}

export function addFootnoteToListForFootnote(
  ...[state, token, tokens, content, numbered, isBlock = false]: [State, Token, Token[], string, string?, boolean?]
): void {
  addFootnote(state, token, 'footnote', { tokens, content, numbered, isBlock });
}

/** A text belongs to the last mark of its number, unless that has a text already. */
export function addFootnoteToListForFootnotetext(
  ...[state, token, tokens, content, numbered, isBlock = false]: [State, Token, Token[], string, string?, boolean?]
): void {
  const { marks, isCounting } = registryOf(state);
  const nonumbers = numbered === undefined && !isCounting;
  const text = addFootnote(state, token, 'footnotetext', { tokens, content, numbered, isBlock, nonumbers });
  const mark = marks.get(numbered);
  if (!mark || mark.textId !== undefined) return;
  text.markerId = mark.id;
  mark.textId = text.id;
}

/** A text without mark and number. */
export function addFootnoteToListForBlFootnotetext(
  ...[state, token, tokens, content, isBlock = false]: [State, Token, Token[], string, boolean?]
): void {
  addFootnote(state, token, 'blfootnotetext', { tokens, content, isBlock, nonumbers: true });
}
