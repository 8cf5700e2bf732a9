import { type Canvas, createCanvas, type Image } from '@napi-rs/canvas';
import { drawFormula, typesetFormula } from '../../../formulas/typeset';
import { latexPages } from './latex-pages';
import { accented, type SignToLearn, signsToLearn } from './sign-list';

/** Draws something in a font size, with a margin. */
export type Draw = (em: number) => Canvas;

const openType = (font: string) =>
  `\\documentclass{article}\\usepackage{amsmath}\\usepackage[mathrm=sym,mathbf=sym]{unicode-math}\\setmathfont{${font}.otf}`;

/** What documents are set in. `../../SOURCES.md` names the licences. */
const fonts = [
  { share: 3, preamble: '\\documentclass{article}\\usepackage{amsmath,amssymb,lmodern}' },
  // Slides set \sin and its like in the font of their text.
  { share: 5, preamble: '\\documentclass{beamer}\\usepackage{amsmath,amssymb,lmodern}\\let\\mathrm\\mathsf' },
  { share: 3, preamble: openType('texgyrepagella-math') },
  { share: 2, preamble: openType('Asana-Math') },
  { share: 3, preamble: openType('texgyretermes-math') },
  { share: 2, preamble: openType('XITSMath-Regular') },
  { share: 1, preamble: openType('STIXTwoMath-Regular') },
  { share: 1, preamble: openType('texgyreschola-math') },
  { share: 1, preamble: openType('LibertinusMath-Regular') },
  { share: 1, preamble: openType('XCharter-Math') },
];
/** That of the engine's own font. */
const ownShare = 7;

const density = 450;
const margin = 4;

type Pictures = ReadonlyMap<string, Image>;

/** The sources of all signs and of the ink that is none, drawn in many fonts. */
export class SignDrawings {
  readonly #own = new Map<string, ReturnType<typeof typesetFormula>>();

  private constructor(
    readonly random: () => number,
    readonly printed: readonly Pictures[],
    /** Letters that touch each other. */
    readonly pairs: readonly string[],
  ) {}

  static async of(random: () => number): Promise<SignDrawings> {
    const letters = signsToLearn.filter(({ tex }) => /^(\\mathrm\{)?[a-zA-Z0-9]\}?$/.test(tex)).map(({ tex }) => tex);
    const letter = () => letters[Math.floor(random() * letters.length)];
    const pairs = Array.from({ length: 300 }, () => `${letter()}\\kern${(-0.02 - 0.14 * random()).toFixed(2)}em ${letter()}`);
    const sources = [...new Set([...signsToLearn.flatMap(({ drawnBy }) => drawnBy), ...accented, ...pairs])];
    const printed: Pictures[] = [];
    for (const { preamble, share } of fonts) {
      const pages = await latexPages(preamble, sources, { density, margin });
      const pictures = new Map(sources.flatMap((source, i) => (pages[i] ? [[source, pages[i]] as const] : [])));
      printed.push(...Array<Pictures>(share).fill(pictures));
    }
    return new SignDrawings(random, printed, pairs);
  }

  #inOwnFont(source: string): Draw {
    if (!this.#own.has(source)) this.#own.set(source, typesetFormula(source));
    const formula = this.#own.get(source);
    if (!formula) throw new Error(`Can't typeset ${source}`);
    return (em) => drawFormula(formula, em, Math.ceil(em / 4));
  }

  /** One in any of the fonts that have it. */
  any(source: string): Draw {
    const font = Math.floor(this.random() * (this.printed.length + ownShare));
    const picture = this.printed[font]?.get(source);
    return picture ? (em) => scaled(picture, (em * 7.2) / density) : this.#inOwnFont(source);
  }

  sign({ drawnBy }: SignToLearn): Draw {
    return this.any(drawnBy[Math.floor(this.random() * drawnBy.length)]);
  }
}

function scaled(picture: Image, scale: number): Canvas {
  const canvas = createCanvas(Math.ceil(picture.width * scale), Math.ceil(picture.height * scale));
  const pen = canvas.getContext('2d');
  pen.fillStyle = 'white';
  pen.fillRect(0, 0, canvas.width, canvas.height);
  pen.imageSmoothingQuality = 'high';
  pen.drawImage(picture, 0, 0, picture.width * scale, picture.height * scale);
  return canvas;
}
