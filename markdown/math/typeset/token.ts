import type { InlineState, Token } from '../../engine/framework';
import { addIntoLabelsList, eLabelType } from '../../engine/labels';
import type { MarkdownToHtmlOptions } from '../../engine/options';
import { getWidthFromDocument } from '../../engine/text';
import { MathEngine } from './facade';
import { formatMathEngineError } from './log-error';

export const containerWidth = ({ width }: MarkdownToHtmlOptions): number => (width && width > 0 ? width : getWidthFromDocument(1200));

/** Typesets a formula of the text and keeps the results, its numbers and its labels on the token. */
export function convertMathToHtml(state: InlineState, token: Token, options: MarkdownToHtmlOptions): Token {
  const first = MathEngine.GetLastEquationNumber() + 1;
  try {
    MathEngine.Reset(first);
    const result = MathEngine.Typeset(token.content, {
      ...options,
      display: token.type !== 'inline_math',
      metric: { cwidth: containerWidth(options) },
      outMath: options.outMath ?? {},
    });
    const keys = Object.keys(result.labels ?? {});
    const last = MathEngine.GetLastEquationNumber();
    const idLabels = encodeURIComponent(keys.join('_'));
    Object.assign(token, {
      mathEquation: result.html,
      mathData: result.data,
      labels: result.labels,
      idLabels,
      number: last,
      begin_number: first,
      attrNumber: first >= last ? String(last) : `${first},${last}`,
    });
    for (const key of keys) {
      const { tag, id } = (result.labels as NonNullable<typeof result.labels>)[key];
      const tagChildrenTokens: Token[] = [];
      state.md.inline.parse(tag, state.md, state.env, tagChildrenTokens);
      addIntoLabelsList({ key, id: idLabels, tag, tagId: id, tagChildrenTokens, type: eLabelType.equation });
    }
  } catch (error) {
    const { message } = error as Error;
    console.error('ERROR [convertMathToHtml] MathEngine =>', message, error);
    formatMathEngineError(error, token.content, 'convertMathToHtml');
    Object.assign(token, { error: { message, error } });
  }
  return token;
}
