import { around, height, width } from '../../formulas/geometry';
import { type PrintedFormula, readFormulaIn } from '../formulas/read-formula';
import { type Blob, letterHeightOf } from '../formulas/signs/blobs';
import type { CleanPicture } from '../formulas/signs/clean';
import type { Word } from './words';

/** Formulas take far longer than words. After this time the rest stays as the words that were read. */
const longestReading = 10_000;
/** Between lines of text a formula with a fault is worth more than its scraps. */
const lessTrust = -0.17;

/** Text in the shape of a formula: upright letters, even with one that slipped down, numbers and punctuation. */
const isPlain = (latex: string) =>
  !latex.replace(/^_\{\w\}|_(?=\{\\mathrm)|\\(text|mathrm|mathbf)\{[^{}]*\}|\{\}|[\d.,:;!?()\s]|\\[,;: ]/g, '').replaceAll('{}', '');

/** Reads the formulas of one picture of text, each out of its own ink. */
export class FormulasInText {
  readonly #picture: CleanPicture;
  readonly #letter: number;
  readonly #end = performance.now() + longestReading;

  constructor(picture: CleanPicture) {
    this.#picture = picture;
    this.#letter = letterHeightOf(picture.blobs);
  }

  /** One that stands between the lines. */
  betweenLines(ink: Blob[]): PrintedFormula | undefined {
    return this.#read(ink, lessTrust);
  }

  /** One within a line, and the comma or point behind it. It was taken for `words`; `next` is the word after them. */
  withinLine(ink: Blob[], words: readonly Word[], next = ''): { formula: PrintedFormula; mark: string } | undefined {
    const mark = /[.,]$/.exec(words.at(-1)?.text ?? '')?.[0];
    const unmarked = mark && this.#withoutMark(ink);
    const formula = unmarked && this.#read(unmarked);
    // No sentence goes on in small letters behind a point.
    if (formula) return { formula, mark: /^\p{Ll}/u.test(next) ? ',' : mark };
    const whole = this.#read(ink);
    return whole && { formula: whole, mark: '' };
  }

  /** The comma or point behind a formula belongs to the sentence, in whose font it is set. `undefined` where the ink ends with neither. */
  #withoutMark(ink: readonly Blob[]): Blob[] | undefined {
    if (ink.length < 2) return undefined;
    const last = ink.reduce((a, b) => (b.right > a.right ? b : a));
    const others = ink.filter((blob) => blob !== last);
    const isSmall = height(last) < 0.7 * this.#letter && width(last) < 0.5 * this.#letter;
    return isSmall && last.bottom > around(others).bottom - height(last) ? others : undefined;
  }

  #read(blobs: Blob[], more = 0): PrintedFormula | undefined {
    if (!blobs.length || performance.now() > this.#end) return undefined;
    const formula = readFormulaIn({ ...this.#picture, blobs }, more);
    return formula && !isPlain(formula.latex) ? formula : undefined;
  }
}
