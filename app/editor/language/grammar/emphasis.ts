import { InlineContext, type MarkdownConfig } from '@lezer/markdown';
import { marksBesideUnspacedText } from 'markdown/scan';

const star = 42;

/** Stars beside Chinese, Japanese and Korean text, as the preview reads them. */
export const emphasis: MarkdownConfig = {
  parseInline: [
    {
      name: 'EmphasisInAnyScript',
      before: 'Emphasis',
      parse(cx, next, pos) {
        if (next !== star) return -1;
        let end = pos + 1;
        while (cx.char(end) === star) end++;
        const marks = marksBesideUnspacedText(cx.slice(pos - 1, pos), cx.slice(end, end + 1));
        return marks ? cx.addDelimiter(InlineContext.emphasisAsterisk, pos, end, marks.can_open, marks.can_close) : -1;
      },
    },
  ],
};
