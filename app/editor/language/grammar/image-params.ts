import type { Element, InlineContext, MarkdownConfig } from '@lezer/markdown';
import { inlineKeywordTag } from './highlight-tags';

const brace = 123;

/** The parser offers no way to lengthen an element that it has made; these are the fields in which it keeps them. */
interface Parts {
  parts: (Element & { children: readonly Element[] })[];
}

/** Size and place of an image, in braces after it. */
export const imageParams: MarkdownConfig = {
  defineNodes: [{ name: 'ImageParams', style: inlineKeywordTag }],
  parseInline: [
    {
      name: 'ImageParams',
      after: 'LinkEnd',
      parse(cx, next, pos) {
        if (next !== brace) return -1;
        const { parts } = cx as InlineContext & Parts;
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
