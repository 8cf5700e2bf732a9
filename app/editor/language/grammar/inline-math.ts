import type { Element, InlineContext, MarkdownConfig } from '@lezer/markdown';
import { beginTag, endTag, findOpenCloseTagsMathEnvironment } from 'markdown/scan';
import { inlineKeywordTag, mathDelimiterTag } from './highlight-tags';
import { latexElement, nestedLatex } from './nested-latex';

const dollar = 36;
const backslash = 92;
const opener = /\\(?:([([])|begin\{([^}]*)\})/y;

/** Maths between single dollars. Without a second one it goes on to the end of the paragraph. */
function dollarMath(cx: InlineContext, pos: number): Element | undefined {
  if (cx.char(pos + 1) === dollar || (pos > cx.offset && cx.char(pos - 1) === dollar)) return undefined;
  let close = pos + 1;
  while (close < cx.end && cx.char(close) !== dollar) close += cx.char(close) === backslash ? 2 : 1;
  const content = latexElement(cx, 'InlineMathContent', pos + 1, Math.min(close, cx.end));
  const elements = [cx.elt('InlineMathStartDelimiter', pos, pos + 1), content];
  if (close < cx.end) elements.push(cx.elt('InlineMathStopDelimiter', close, close + 1));
  return cx.elt('InlineMath', pos, Math.min(close + 1, cx.end), elements);
}

/** \( … \) */
function parenthesisMath(cx: InlineContext, pos: number): Element | undefined {
  const close = cx.text.indexOf('\\)', pos + 2 - cx.offset) + cx.offset;
  if (close < cx.offset) return undefined;
  return cx.elt('InlineMultiMath', pos, close + 2, [
    cx.elt('InlineMultiMathStartDelimiter', pos, pos + 2),
    latexElement(cx, 'InlineMultiMathContent', pos + 2, close),
    cx.elt('InlineMultiMathStopDelimiter', close, close + 2),
  ]);
}

/** What would be a block if it had lines of its own, markers and all. */
const displayMath = (cx: InlineContext, from: number, to: number): Element =>
  cx.elt('InlineMultiMathContent', from, to, [cx.elt('InlineMultiMath', from, to, [cx.elt(nestedLatex, from, to)])]);

/** \[ … \], and environments with others of their name inside. */
function inlineBlock(cx: InlineContext, pos: number, name?: string): Element | undefined {
  if (name === undefined) {
    const close = cx.text.indexOf('\\]', pos + 2 - cx.offset);
    return close < 0 ? undefined : displayMath(cx, pos, close + 2 + cx.offset);
  }
  if (name === 'abstract') return undefined;
  const { arrClose } = findOpenCloseTagsMathEnvironment(cx.slice(pos, cx.end), beginTag(name, true), endTag(name, true));
  const last = arrClose.at(-1);
  return last && displayMath(cx, pos, pos + last.posEnd);
}

export const inlineMath: MarkdownConfig = {
  defineNodes: [
    { name: 'InlineMath', style: inlineKeywordTag },
    { name: 'InlineMathStartDelimiter', style: mathDelimiterTag },
    { name: 'InlineMathContent', style: inlineKeywordTag },
    { name: 'InlineMathStopDelimiter', style: mathDelimiterTag },
    { name: 'InlineMultiMath', style: inlineKeywordTag },
    { name: 'InlineMultiMathStartDelimiter', style: mathDelimiterTag },
    { name: 'InlineMultiMathContent', style: inlineKeywordTag },
    { name: 'InlineMultiMathStopDelimiter', style: mathDelimiterTag },
  ],
  parseInline: [
    {
      name: 'InlineMath',
      // Escaped brackets are formulas before they are escapes.
      before: 'Escape',
      parse(cx, next, pos) {
        let math: Element | undefined;
        if (next === dollar) math = dollarMath(cx, pos);
        else if (next === backslash) {
          opener.lastIndex = pos - cx.offset;
          const open = opener.exec(cx.text);
          if (open) math = open[1] === '(' ? parenthesisMath(cx, pos) : inlineBlock(cx, pos, open[2]);
        }
        return math ? cx.addElement(math) : -1;
      },
    },
  ],
};

/** Between two pairs of dollars, in the text of theorems and proofs. Without the second one it goes on to the end of the paragraph. */
export const displayDollars: MarkdownConfig = {
  parseInline: [
    {
      name: 'DisplayDollars',
      before: 'InlineMath',
      parse(cx, next, pos) {
        const isPair = (at: number) => cx.char(at) === dollar && cx.char(at + 1) === dollar;
        if (next !== dollar || !isPair(pos)) return -1;
        let close = pos + 2;
        while (close < cx.end && !isPair(close)) close += cx.char(close) === backslash ? 2 : 1;
        if (close >= cx.end) return cx.addElement(displayMath(cx, pos, cx.end));
        return cx.addElement(cx.elt('BlockMath', pos, close + 2, [latexElement(cx, 'BlockMathContent', pos + 2, close)]));
      },
    },
  ],
};
