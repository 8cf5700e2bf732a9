import { ParserErrors, QuenloMarkdownModel } from 'markdown';

type Options = NonNullable<Parameters<typeof QuenloMarkdownModel.markdownToHTML>[1]>;

/** A block by itself: it has no number, no line and no buttons, and keeps its errors for those who look for them. */
const inlineWidgetRenderOptions: Options = {
  lineNumbering: false,
  htmlTags: true,
  width: 1200,
  isDisableEmojiShortcuts: true,
  typographer: false,
  smiles: { fontSize: 18.7, theme: 'light' },
  outMath: {
    include_error: true,
    include_asciimath: true,
    include_latex: true,
    include_mathml: true,
    include_mathml_word: true,
    include_tsv: true,
    include_table_markdown: true,
    include_smiles: true,
  },
  accessibility: { assistiveMml: true },
  nonumbers: true,
  parserErrors: ParserErrors.hide,
};

export const renderWidgetHtml = (text: string, options: Options = {}): string =>
  QuenloMarkdownModel.markdownToHTML(text, { ...inlineWidgetRenderOptions, ...options });
