import type { InlineContext, MarkdownConfig } from '@lezer/markdown';
import { inlineKeywordTag } from './highlight-tags';
import type { FullElement } from './text-sections';

const brace = 123;

/** Size and place of an image, in braces after it. */
export const imageParams: MarkdownConfig = {
  defineNodes: [{ name: 'ImageParams', style: inlineKeywordTag }],
  parseInline: [
    {
      name: 'ImageParams',
      after: 'LinkEnd',
      parse(cx, next, pos) {
        if (next !== brace) return -1;
        // The parser offers no way to lengthen an element that it has made; this is where it keeps them.
        const { parts } = cx as InlineContext & { parts: FullElement[] };
        const image = parts.at(-1);
        if (!image || cx.parser.nodeSet.types[image.type]?.name !== 'Image') return -1;
        const close = cx.text.indexOf('}', pos - cx.offset);
        const end = close < 0 ? cx.end : cx.offset + close + 1;
        parts.pop();
        return cx.addElement(cx.elt('Image', image.from, end, [...image.children, cx.elt('ImageParams', pos, end)]));
      },
    },
  ],
};
