import * as ParseUtilModule from 'mathjax-full/js/input/tex/ParseUtil.js';
import { defaultOf } from './default-export';

const ParseUtil = defaultOf(ParseUtilModule);

/** Formulas within a text keep what they hold; of everything else that is escaped only these signs lose their backslash. */
const pieces = /\$(?:\\[\s\S]|[^$\\])*\$|\\\((?:\\[^()]|[^\\])*\\\)|\\([%&#_ ])|\\[\s\S]/g;

// The engine unescapes dollars and braces only, and would show "95\%" as it is written.
const { internalMath } = ParseUtil;
ParseUtil.internalMath = (parser, text, ...style) =>
  internalMath(parser, text.includes('\\') ? text.replace(pieces, (piece, sign) => sign ?? piece) : text, ...style);
