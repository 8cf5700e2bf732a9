import { mdPluginChemistry } from '../chemistry/plugin';
import { mdLatexFootnotes, mdPluginList, mdPluginTableTabular } from '../latex';
import { mdPluginMathEngine } from '../math/plugin';
import { optionsOf, type Parser, placeRules } from './framework';
import { injectLabelIdToParagraph } from './html/line-numbers';
import { validateLinkEnableFile } from './link-check';
import { type MarkdownToHtmlOptions, pipelineDefaults, withDefaults } from './options';
import { trackSourcePositions } from './positions/parser-overrides';
import { ruleOrder } from './rule-order';
import { mdPluginHighlightCode } from './rules/code';
import { mdPluginAnchor, mdPluginTOC } from './rules/contents';
import { mdPluginSvgToBase64 } from './rules/images';
import { mdPluginText } from './rules/text-plugin';
import { installTokenizer } from './tokenizer';

export interface DialectOptions extends MarkdownToHtmlOptions {
  /** Output meant for a LaTeX or a Markdown export; only hosts with a parser of their own ask for it. */
  forLatex?: boolean;
  forMD?: boolean;
}

const dialectDefaults = (() => {
  const { htmlTags, htmlDisableTagMatching, xhtmlOut, breaks, typographer, linkify, lineNumbering, startLine, ...rest } = pipelineDefaults;
  const { htmlSanitize, openLinkInNewWindow, isDisableEmoji, isDisableEmojiShortcuts, isDisableRefs, isDisableFootnotes, ...ours } = rest;
  return { ...ours, forLatex: false, forMD: false };
})();

/** The dialect, for any parser of the framework. Each plugin places its rules beside those of the ones before it. */
export function quenloMarkdownPlugin(parser: Parser, options: DialectOptions = {}): void {
  const { validateLink, toc, ...parserOptions } = withDefaults<DialectOptions>(dialectDefaults, options);
  parser.set({ ...parserOptions.smiles, ...parserOptions } as object);

  installTokenizer(parser);
  parser.use(mdPluginChemistry, parserOptions.smiles);
  parser.use(mdPluginTableTabular);
  parser.use(mdPluginList);
  placeRules(parser, ruleOrder(optionsOf(parser)));
  parser.use(mdPluginMathEngine({}));
  parser.use(mdPluginText());
  parser.use(mdLatexFootnotes, {});
  parser.use(mdPluginHighlightCode, parserOptions.codeHighlight ?? {});
  parser.use(mdPluginAnchor);
  parser.use(mdPluginTOC, { toc });
  if (parserOptions.forDocx) parser.use(mdPluginSvgToBase64);

  if (validateLink) parser.validateLink = validateLink;
  else if (parserOptions.enableFileLinks) parser.validateLink = validateLinkEnableFile(parser);
  if (parserOptions.addPositionsToTokens || parserOptions.highlights?.length) trackSourcePositions(parser);
  injectLabelIdToParagraph(parser);
}
