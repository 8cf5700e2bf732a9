import { StateEffect, StateField } from '@codemirror/state';
import { Decoration, type DecorationSet, EditorView } from '@codemirror/view';
import { syntaxMarksPlugin } from './syntax-marks';

type HeldMark = ReturnType<Decoration['range']>;

/** Adds marks, in any order. */
export const addMarksEffect = StateEffect.define<HeldMark[]>();
/** Keeps the marks for which the answer is true. */
export const filterMarksEffect = StateEffect.define<(from: number, to: number, mark: Decoration) => boolean>();

/** Marks that the application places on the text: search hits, the front matter of articles. They move with their text. */
export const markDecorationField = StateField.define<DecorationSet>({
  create: () => Decoration.none,
  update(marks, transaction) {
    let next = marks.map(transaction.changes);
    for (const effect of transaction.effects) {
      if (effect.is(addMarksEffect)) next = next.update({ add: effect.value, sort: true });
      else if (effect.is(filterMarksEffect)) next = next.update({ filter: effect.value });
    }
    return next;
  },
  provide: (field) => EditorView.decorations.from(field),
});

/** Marks of the syntax, and those that the application places. */
export const QmdDecorations = [syntaxMarksPlugin, markDecorationField];
