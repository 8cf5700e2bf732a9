import { foldNodeProp } from '@codemirror/language';
import type { MarkdownConfig } from '@lezer/markdown';
import { blockKeywordTag } from './highlight-tags';
import { blockLatexElement } from './nested-latex';
import { skipText } from './skipped-text';

const dollar = 36;
const opener = /^(?:\s*>\s*)?\$\$/;
const closer = /\$\$\s*$/;

/** Display maths between two pairs of dollars. An empty line ends the search for the second pair. */
export const dollarBlocks: MarkdownConfig = {
  defineNodes: [
    { name: 'BlockMath', block: true, style: blockKeywordTag },
    { name: 'BlockMathContent', style: { 'BlockMathContent/...': blockKeywordTag } },
  ],
  props: [foldNodeProp.add({ BlockMath: ({ from, to }) => ({ from: from + 2, to: to - 2 }) })],
  parseBlock: [
    {
      name: 'DollarBlock',
      before: 'HorizontalRule',
      endLeaf: (_cx, line) => line.next === dollar && opener.test(line.text),
      parse(cx, line) {
        const open = line.next === dollar && opener.exec(line.text)?.[0].length;
        if (!open) return false;
        const from = cx.lineStart + open;
        const opensLine = open === line.text.length;
        let close = line.text.slice(open).search(closer);
        const isOneLine = close >= 0;
        if (isOneLine) close += open;
        while (close < 0) {
          if (!cx.nextLine() || !line.text) {
            skipText(cx, from - 2);
            return true;
          }
          close = line.text.search(closer);
        }
        const to = cx.lineStart + close;
        cx.nextLine();
        const content = blockLatexElement(cx, 'BlockMathContent', { from, to, breaks: [opensLine, !isOneLine && close === 0] });
        cx.addElement(cx.elt('BlockMath', from - 2, to + 2, [content]));
        skipText(cx, to + 2);
        return true;
      },
    },
  ],
};
