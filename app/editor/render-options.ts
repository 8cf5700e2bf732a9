import type { MarkdownToHtmlOptions } from 'markdown';

/** What a document's text is rendered with, in the preview as well as within the editor. */
export const documentOptions = {
  htmlTags: true,
  width: 1200,
  isDisableEmojiShortcuts: true,
  typographer: false,
  smiles: { fontSize: 18.7, theme: 'light' },
  accessibility: { assistiveMml: true },
} satisfies MarkdownToHtmlOptions;

/** The formats in which rendered formulas, tables and molecules can be copied. */
export const copyFormats = {
  include_asciimath: true,
  include_latex: true,
  include_mathml: true,
  include_mathml_word: true,
  include_tsv: true,
  include_table_markdown: true,
  include_smiles: true,
};
