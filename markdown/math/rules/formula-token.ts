import type { InlineState, Token } from '../../engine/framework';
import type { MarkdownToHtmlOptions } from '../../engine/options';
import { canonicalMath, canonicalMathPositions } from '../../engine/scan/formula-pieces';
import { convertMathToHtml } from '../typeset/token';

/** A formula found in the text: half-open spans, of the whole formula and of what is typeset. */
export interface FoundFormula {
  type: 'inline_math' | 'display_math' | 'equation_math' | 'equation_math_not_number';
  start: number;
  end: number;
  contentStart: number;
  contentEnd: number;
  /** The environment that the formula is. Absent for brackets and dollars, whose content may begin with one. */
  environment?: string;
  /** Kept for a LaTeX export. */
  markup: string;
}

const leadingEnvironment = /^\s*\{?[ \t\n]*\\begin\{([^}]*)\}/;

/** Puts the formula's token into the text. It is typeset at once, so that numbers and labels follow the order of the text. */
export function pushFormula(state: InlineState, formula: FoundFormula): void {
  const options = state.md.options as MarkdownToHtmlOptions;
  const content = state.src.slice(formula.contentStart, formula.contentEnd);
  const token: Token = state.push(formula.type, '', 0);
  token.content = content;
  token.inputLatex = state.src.slice(formula.start, formula.end);
  token.math_env = (formula.environment ?? content.match(leadingEnvironment)?.[1] ?? '').trim();
  token.inlinePos = { start: formula.start, end: formula.end, start_content: formula.contentStart, end_content: formula.contentEnd };
  if (options.addPositionsToTokens) token.canonicalized = content ? canonicalMath(content) : [];
  if (options.highlights?.length) token.canonicalizedPositions = content ? canonicalMathPositions(content) : [];
  if (state.env.tabulare) token.return_asciimath = true;
  if (state.env.subTabular) token.isSubTable = true;
  if (options.outMath?.include_table_markdown) token.latex = token.inputLatex;
  if (options.forLatex) token.markup = formula.markup;
  else convertMathToHtml(state, token, options);
}
