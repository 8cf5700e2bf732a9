import { EditorView } from '@codemirror/view';
import { hasText, isQuote } from './blocks';
import { numberOf, signOf } from './list-numbers';
import { markMargin, nextItem, placeOf } from './place';

/** Marks of items that are typed by hand, where the enter key has put one in or where the next item begins. */
export const typedMarks = EditorView.inputHandler.of((view, from, to, text) => {
  const { doc } = view.state;
  const line = doc.lineAt(from);
  const [, mark] = /(?:^|[\s>])([-+*]|\d+[.)])$/.exec(doc.sliceString(line.from, from)) ?? [];
  const place = text === ' ' && from === to && mark && placeOf(view.state, from - mark.length);
  if (!place || place.open || isQuote(place.inner)) return false;
  const { blocks, inner, isFirstLine } = place;
  let insert: string;
  if (isFirstLine) {
    insert = nextItem(doc, inner);
    const hasItemAbove = blocks.some((block) => block.parent === inner.parent && block !== inner);
    if (mark !== inner.mark || !hasItemAbove || line.from + insert.length + mark.length !== from) return false;
  } else {
    insert = `${markMargin(doc, inner)}${mark} `;
    const isFirstWord = !hasText(doc.sliceString(line.from, from - mark.length));
    // A list within the item has numbers of its own.
    if (!isFirstWord || mark !== numberOf(inner) + 1 + signOf(inner) || blocks.some(({ parent }) => parent === inner)) return false;
  }
  const selection = { anchor: line.from + insert.length };
  view.dispatch({ changes: { from: line.from, to, insert }, selection, scrollIntoView: true, userEvent: 'input.type' });
  return true;
});
