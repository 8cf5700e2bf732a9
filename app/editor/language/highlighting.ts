import { defaultHighlightStyle, syntaxTree } from '@codemirror/language';
import { Prec, RangeSetBuilder } from '@codemirror/state';
import { Decoration, type DecorationSet, EditorView, ViewPlugin, type ViewUpdate } from '@codemirror/view';
import type { Tree } from '@lezer/common';
import { highlightTree } from '@lezer/highlight';
import { memoize } from 'lodash-es';

type Colour = (from: number, to: number, classes: string) => void;

/** Colours the blocks that reach into a part of the text. The editor's own highlighting walks to them from the beginning of the text. */
export function highlightBlocks(tree: Tree, from: number, to: number, colour: Colour): void {
  const cursor = tree.cursor();
  if (!cursor.childAfter(from)) return;
  do {
    const { tree: block, from: start, to: end } = cursor;
    if (start >= to) return;
    const shifted: Colour = (first, last, classes) => colour(start + first, start + last, classes);
    if (block) highlightTree(block, defaultHighlightStyle, shifted, Math.max(from, start) - start, Math.min(to, end) - start);
  } while (cursor.nextSibling());
}

const mark = memoize((classes: string) => Decoration.mark({ class: classes }));

function colours({ state, visibleRanges }: EditorView): DecorationSet {
  const marks = new RangeSetBuilder<Decoration>();
  const add: Colour = (from, to, classes) => marks.add(from, to, mark(classes));
  for (const { from, to } of visibleRanges) highlightBlocks(syntaxTree(state), from, to, add);
  return marks.finish();
}

const highlighter = ViewPlugin.fromClass(
  class {
    decorations: DecorationSet;
    constructor(view: EditorView) {
      this.decorations = colours(view);
    }
    update({ changes, viewportChanged, startState, state, view }: ViewUpdate) {
      const tree = syntaxTree(state);
      // Lines that the parser has yet to reach keep their colours until then.
      if (tree.length < view.viewport.to && !viewportChanged) this.decorations = this.decorations.map(changes);
      else if (viewportChanged || tree !== syntaxTree(startState)) this.decorations = colours(view);
    }
  },
  { decorations: ({ decorations }) => decorations },
);

export const noteHighlighting = [
  defaultHighlightStyle.module ? EditorView.styleModule.of(defaultHighlightStyle.module) : [],
  Prec.high(highlighter),
];
