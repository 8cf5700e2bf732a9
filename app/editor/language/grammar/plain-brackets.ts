import { InlineContext, type MarkdownConfig } from '@lezer/markdown';

const closingBracket = 93;

/**
 * Brackets without an address are no link: the name of a theorem, an interval, a number of the literature. A definition further
 * down could still make them one, but then nobody needs the colour to see what they are.
 */
export const plainBrackets: MarkdownConfig = {
  parseInline: [
    {
      name: 'PlainBrackets',
      before: 'LinkEnd',
      parse(cx, next, pos) {
        if (next !== closingBracket || /[([]/.test(cx.slice(pos + 1, pos + 2))) return -1;
        const [opener, image] = [InlineContext.linkStart, InlineContext.imageStart].map((type) => cx.findOpeningDelimiter(type) ?? -1);
        const from = opener > image ? (cx.getDelimiterAt(opener)?.to ?? -1) : -1;
        // Footnotes are references.
        if (from < 0 || cx.slice(from, from + 1) === '^') return -1;
        for (const element of cx.takeContent(opener)) cx.addElement(element);
        return pos + 1;
      },
    },
  ],
};
