import type { Parser } from '../engine/framework';
import { installMathRenderers } from './render';

/** What stands around formulas, and their renderers. */
export const mdPluginMathEngine =
  (delimiters: object = {}) =>
  (parser: Parser): void => {
    parser.set({
      ...{
        beforeMath: '',
        afterMath: '',
        beforeInlineMath: '\\(',
        afterInlineMath: '\\)',
        beforeDisplayMath: '\\[',
        afterDisplayMath: '\\]',
      },
      ...delimiters,
    } as object);
    installMathRenderers(parser);
  };
