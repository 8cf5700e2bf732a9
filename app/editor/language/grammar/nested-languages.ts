import { LanguageDescription, ParseContext } from '@codemirror/language';
import { type Input, type Parser, parseMixed, type SyntaxNodeRef } from '@lezer/common';
import { codeBlockLanguages, htmlTags } from '../code-languages';
import { latexMathLanguage } from './latex-language';
import { nestedLatex } from './nested-latex';

/** The language's parser, or one that passes over the text until it has come. */
const parserOf = (language: LanguageDescription): Parser =>
  language.support?.language.parser ?? ParseContext.getSkippingParser(language.load());

function codeParser(node: SyntaxNodeRef, input: Input): Parser | null {
  const info = node.node.getChild('CodeInfo');
  const name = info && /^\S*/.exec(input.read(info.from, info.to))?.[0];
  const language = name && LanguageDescription.matchLanguageName(codeBlockLanguages, name);
  return language ? parserOf(language) : null;
}

/** The text of a node without its children. */
function ownText({ node, from, to }: SyntaxNodeRef): { from: number; to: number }[] {
  const ranges = [];
  let pos = from;
  for (let child = node.firstChild; child; child = child.nextSibling) {
    if (child.from > pos) ranges.push({ from: pos, to: child.from });
    pos = child.to;
  }
  if (pos < to) ranges.push({ from: pos, to });
  return ranges;
}

/** Formulas, code blocks and HTML are read by their own languages. */
export const nestedLanguages = parseMixed((node, input) => {
  switch (node.name) {
    case nestedLatex:
      return { parser: latexMathLanguage.parser };
    case 'FencedCode': {
      const parser = codeParser(node, input);
      return parser && { parser, overlay: ({ name }) => name === 'CodeText', bracketed: true };
    }
    case 'HTMLBlock':
    case 'HTMLTag':
    case 'CommentBlock':
      return { parser: parserOf(htmlTags), overlay: ownText(node) };
    default:
      return null;
  }
});
