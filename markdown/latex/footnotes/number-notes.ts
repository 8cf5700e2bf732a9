import { type CoreRule, type CoreState, Token } from '../../engine/framework';
import { type Footnote, isText } from './registry';

/** Takes the definitions of Markdown notes out of the document, and gives their blocks by label. */
function takeDefinitions(state: CoreState): Map<string, Token[]> {
  const definitions = new Map<string, Token[]>();
  let definition: Token[] | undefined;
  state.tokens = state.tokens.filter((token) => {
    const isMark = token.type === 'footnote_reference_open' || token.type === 'footnote_reference_close';
    if (token.type === 'footnote_reference_open') {
      definition = [];
      definitions.set(token.meta.label, definition);
    } else if (isMark) definition = undefined;
    else definition?.push(token);
    return !isMark && !definition;
  });
  return definitions;
}

const make = (type: string, nesting: -1 | 0 | 1, fields: object = {}, tag = ''): Token =>
  Object.assign(new Token(type, tag, nesting), { block: true }, fields);

function bodyOf(footnote: Footnote, definitions: Map<string, Token[]>): Token[] {
  const { isBlock, tokens, content, label } = footnote;
  if (isBlock) return tokens;
  if (label !== undefined) return definitions.get(label) ?? [];
  const text = make('inline', 0, { children: tokens, content });
  footnote.text = text;
  return [make('paragraph_open', 1, {}, 'div'), text, make('paragraph_close', -1, {}, 'div')];
}

/** A note of the list: its text, and at its end the way back to each of its references. */
function itemOf(footnote: Footnote, value: string | undefined, definitions: Map<string, Token[]>): Token[] {
  const body = [...bodyOf(footnote, definitions)];
  const anchors = Array.from({ length: Math.max(footnote.count ?? 1, 1) }, (_, subId) =>
    make('qmd_footnote_anchor', 0, { footnote, meta: { subId } }),
  );
  body.splice(body.at(-1)?.type === 'paragraph_close' ? -1 : body.length, 0, ...anchors);
  return [make('qmd_footnote_open', 1, { footnote, value }), ...body, make('qmd_footnote_close', -1)];
}

/** Numbers all notes and puts their list at the end of the document. */
function listNotes(state: CoreState, footnotes: Footnote[], definitions: Map<string, Token[]>): void {
  const items: Token[] = [];
  let given = 0;
  let previous: Footnote | undefined;
  // The number that the browser gives the next item, unless the item says another.
  let next = 1;
  for (const footnote of footnotes) {
    const { numbered, nonumbers, type } = footnote;
    if (numbered === undefined && !isText(footnote)) given++;
    footnote.counter_footnote = given;
    if (type === 'footnotemark') continue;
    if (previous?.nonumbers !== nonumbers) {
      if (previous) items.push(make('qmd_footnote_list_close', -1));
      items.push(make('qmd_footnote_list_open', 1, { footnote }));
      next = 1;
    }
    const number = numbered === undefined ? given : Number(numbered);
    const isOutOfRow = numbered !== undefined || isText(footnote) || number !== next;
    const followsOther = previous && (previous.numbered !== undefined || isText(previous));
    items.push(...itemOf(footnote, isOutOfRow || followsOther ? (numbered ?? String(given)) : undefined, definitions));
    next = number + 1;
    previous = footnote;
  }
  if (!previous) return;
  state.tokens.push(
    make('qmd_footnote_block_open', 1),
    ...items,
    make('qmd_footnote_list_close', -1),
    make('qmd_footnote_block_close', -1),
  );
}

export const qmd_footnote_tail: CoreRule = (state) => {
  const footnotes: Footnote[] | undefined = state.env.qmd_footnotes?.list;
  if (!footnotes) return;
  try {
    listNotes(state, footnotes, takeDefinitions(state));
  } catch (error) {
    console.log('[QMD][footnote_tail] Error=>', error);
  }
};
