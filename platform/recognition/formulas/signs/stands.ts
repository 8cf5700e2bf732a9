import { height, median, width } from '../../../formulas/geometry';
import type { Blob } from './blobs';
import type { Judgement } from './judge';
import type table from './signs.json';

/** What a sign measures in the engine's font. */
export type Measures = (typeof table)[number];

/** How large the font would be in which a sign has this size, judged by the longer side, which has less error. */
export function sizeOf(box: Blob, { top, bottom, width: wide }: Measures): number {
  const [byHeight, byWidth] = [height(box) / (top - bottom), width(box) / wide];
  const flat = wide / (top - bottom);
  if (flat > 1.8) return byWidth;
  return flat < 0.7 ? byHeight : (byHeight + byWidth) / 2;
}

/** How far the middle of a sign lies above its baseline. */
export const half = ({ top, bottom }: Measures) => (top + bottom) / 2;

/** Brackets, lines and arrows have any size, accents and dots are too small to tell one, and each font has its own height for the dot of an "i". */
const isMeasurable = (tex: string) =>
  !/^(\\math\w\w\{)?[ijt]\}?$/.test(tex) && (/^(\\math(rm|bf|bb|cal)\{\w\}|\\boldsymbol\{.*\}|[a-zA-Z0-9])$/.test(tex) || greek.test(tex));
const greek =
  /^\\(alpha|beta|gamma|delta|epsilon|varepsilon|zeta|eta|theta|vartheta|iota|kappa|lambda|mu|nu|xi|pi|rho|varrho|sigma|tau|upsilon|phi|varphi|chi|psi|omega|Gamma|Delta|Theta|Lambda|Xi|Pi|Sigma|Phi|Psi|Omega|partial|nabla|ell|hbar)$/;

export interface Stand {
  em: number;
  /** How far the baseline lies below the middle. */
  drop: number;
}

/**
 * The size of each sign's font, and its baseline. What the context tells is right in any font, but rough. The height of a letter tells both exactly once
 * it is known how tall the letters of this font are: small ones and capitals each have a share of their own.
 */
export function standsOf(found: readonly { blob: Blob; measures: Measures; judgement: Judgement }[]): Stand[] {
  const own = ({ blob, measures }: (typeof found)[number]) => height(blob) / (measures.top - measures.bottom);
  const isTall = ({ measures }: (typeof found)[number]) => measures.top > 0.5;
  const letters = found.filter(({ measures }) => isMeasurable(measures.tex));
  const [small, tall] = [false, true].map((side) =>
    median(letters.filter((letter) => isTall(letter) === side).map((letter) => Math.log(own(letter) / letter.judgement.em))),
  );
  return found.map((sign) => {
    const { blob, measures, judgement } = sign;
    const { em: guess, drop } = judgement;
    const em = own(sign) / Math.exp(isTall(sign) ? tall : small);
    if (!isMeasurable(measures.tex) || Math.abs(Math.log(em / guess)) > 0.45) return { em: guess, drop };
    const hangs = measures.bottom < -0.05;
    return { em, drop: hangs ? drop : height(blob) / 2 + measures.bottom * em };
  });
}
