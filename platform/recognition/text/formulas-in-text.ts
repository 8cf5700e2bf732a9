import { around, centre, height, width } from '../../formulas/geometry';
import { type FormulaGuess, guessFormulaIn, type PrintedFormula, readFormulaIn } from '../formulas/read-formula';
import { type Blob, letterHeightOf } from '../formulas/signs/blobs';
import type { CleanPicture } from '../formulas/signs/clean';

import type { Word } from './words';

/** Formulas take far longer than words. After this time the rest stays as the words that were read. */
const longestReading = 10_000;
/** Out of its ink alone a formula is a little harder to know than it is to compare. Further down most are wrong. */
const lessTrust = -0.015;

/** Text in the shape of a formula: upright letters, even with one that slipped down, numbers and punctuation. */
const isPlain = (latex: string) =>
  !latex.replace(/^_\{\w\}|_(?=\{\\mathrm)|\\(text|mathrm|mathbf)\{[^{}]*\}|\{\}|[\d.,:;!?()\s]|\\[,;: ]/g, '').replaceAll('{}', '');

/** The hook and its dot. */
function withoutQuestionMark(ink: readonly Blob[]): Blob[] {
  const right = Math.max(...ink.map((blob) => blob.right));
  const last = ink.filter((blob) => blob.right > right - 2);
  const { left } = around(last);
  return ink.filter((blob) => centre(blob) < left - 2);
}

/** Reads the formulas of one picture of text, each out of its own ink. */
export class FormulasInText {
  readonly #picture: CleanPicture;
  readonly #letter: number;
  readonly #guesses = new Map<string, FormulaGuess | undefined>();
  readonly #end = performance.now() + longestReading;

  constructor(picture: CleanPicture) {
    this.#picture = picture;
    this.#letter = letterHeightOf(picture.blobs);
  }

  /** All of the picture, if it is one formula. Some small print is read better as grey as it is. */
  whole(asGrey: CleanPicture | undefined): PrintedFormula | undefined {
    return this.alone(this.#picture.blobs) ?? (asGrey && readFormulaIn(asGrey));
  }

  /** One that stands by itself, between the lines or as the whole picture. */
  alone(ink: Blob[]): PrintedFormula | undefined {
    return this.#read(ink);
  }

  /** One within a line, and the comma or point behind it. It was taken for `words`; `next` is the word after them. */
  withinLine(ink: Blob[], words: readonly Word[], next = ''): { formula: PrintedFormula; mark: string } | undefined {
    const mark = /[.,?]$/.exec(words.at(-1)?.text ?? '')?.[0];
    const unmarked = mark && (mark === '?' ? withoutQuestionMark(ink) : this.#withoutMark(ink));
    const isNumber = words.every(({ text }) => /^\d/.test(text));
    // What looks like a number may be a π, but no O and no l.
    const read = (blobs: Blob[]) => {
      const formula = this.#read(blobs);
      return isNumber && !/[\\^]/.test(formula?.latex ?? '') ? undefined : formula;
    };
    const formula = unmarked && read(unmarked);
    // No sentence goes on in small letters behind a point.
    if (formula) return { formula, mark: /^\p{Ll}/u.test(next) ? ',' : mark };
    const whole = read(ink);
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

  #read(blobs: Blob[]): PrintedFormula | undefined {
    const guess = blobs.length > 0 ? this.#guess({ ...this.#picture, blobs }) : undefined;
    return guess && guess.margin >= lessTrust && !isPlain(guess.latex) ? guess : undefined;
  }

  /** The same ink is often asked for again: as a whole picture, then as all that is no text. */
  #guess(picture: CleanPicture): FormulaGuess | undefined {
    const { left, top, right, bottom } = around(picture.blobs);
    const key = [picture.blobs.length, left, top, right, bottom].join(' ');
    if (!this.#guesses.has(key) && performance.now() < this.#end) this.#guesses.set(key, guessFormulaIn(picture));
    return this.#guesses.get(key);
  }
}
