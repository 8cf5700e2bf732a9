import * as MmlMrowModule from 'mathjax-full/js/core/MmlTree/MmlNodes/mrow.js';
import type ParseOptions from 'mathjax-full/js/input/tex/ParseOptions.js';
import * as TexErrorModule from 'mathjax-full/js/input/tex/TexError.js';
import { defaultOf } from './default-export';

const TexError = defaultOf(TexErrorModule);
const maxNodes = 50_000;
let left = maxNodes;

/** How large a formula may get. Commands that repeat their argument make millions of pieces out of a line. */
export function allowFor(source: string): void {
  left = Math.min(maxNodes, 10_000 + 50 * source.length);
}

export function limitSize({ nodeFactory }: ParseOptions): void {
  const create = nodeFactory.create.bind(nodeFactory);
  nodeFactory.create = (...args: Parameters<typeof create>) => {
    if (--left < 0) {
      // The error itself is drawn from nodes.
      left = maxNodes;
      throw new TexError('FormulaTooLarge', 'The formula is too large');
    }
    return create(...args);
  };
}

// Each operator asks how long its row is, only to know whether it stands alone. Counting to two keeps long sums linear.
MmlMrowModule.MmlMrow.prototype.nonSpaceLength = function () {
  let length = 0;
  for (const child of this.childNodes) if (child && !child.isSpacelike && ++length > 1) break;
  return length;
};
