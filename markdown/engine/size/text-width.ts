import type { Token } from '../framework';
import { eFontType, fontMetrics } from './font-metrics';

const boldText = ['textbf', 'textit'];

/** The size of a line of tokens, added to a size before it. Letters have a width only; formulas know both. */
export function getTextWidthByTokens(tokens: Token[], widthEx = 0, heightEx = 0, fontType = eFontType.normal) {
  try {
    let size = { widthEx, heightEx };
    for (const token of tokens) {
      if (token.type === 'text') size.widthEx += fontMetrics.getWidthInEx(token.content, fontType);
      else if (!boldText.includes(token.type)) {
        size.widthEx += token.widthEx || 0;
        size.heightEx = Math.max(size.heightEx, token.heightEx || 0);
      } else if (token.children?.length) size = getTextWidthByTokens(token.children, size.widthEx, size.heightEx, eFontType.bold);
    }
    return size;
  } catch (error) {
    console.error('[ERROR]=>[getTextWidthByTokens]=>err=>', error);
    return { widthEx: 0, heightEx: 0 };
  }
}
