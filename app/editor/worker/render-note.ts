import { QuenloMarkdownModel } from 'markdown';
import { bodyLineOf, parseFrontMatter } from 'markdown/front-matter';
import { authorsToShow, renderArticleAuthors } from './article-authors';
import { metadataText } from './metadata-text';
import type { DocumentHead, InputRequest } from './protocol';

type Options = NonNullable<Parameters<typeof QuenloMarkdownModel.markdownToHTML>[1]>;

/** Under the body of every note, article and block. A caller's keys replace these whole. */
const defaultRenderOptions: Options = {
  lineNumbering: true,
  htmlTags: true,
  width: 1200,
  isDisableEmojiShortcuts: true,
  typographer: false,
  smiles: { fontSize: 18.7, theme: 'light' },
  outMath: {
    include_svg: true,
    include_asciimath: true,
    include_latex: true,
    include_mathml: true,
    include_mathml_word: true,
    include_tsv: true,
    include_table_markdown: true,
    include_smiles: true,
  },
  accessibility: { assistiveMml: true },
  copyToClipboard: true,
};

export const smilesTheme = (darkMode?: boolean) => ({ theme: darkMode ? 'dark' : 'light' }) as const;

/** The next numbered equation gets this number. */
export const resetEquationCounter = (num?: number | string): void => QuenloMarkdownModel.texReset(Number(num) || undefined);

/** The top-level blocks of a text. A render that fails must say so: an empty page would be shown, saved and published. */
function renderBlocks(text: string, options: Options): string[] {
  const rendered = QuenloMarkdownModel.markdownToHTMLSegments(text, options);
  if (!rendered) throw new Error('The text could not be rendered.');
  return rendered.map.map(([start, end]) => rendered.content.slice(start, end));
}

/**
 * A line above the document. It is rendered as a block of the document, so that the labels and theorem numbers of the body
 * stay known for the blocks that are rendered again later.
 */
const renderCommand = (command: 'title' | 'author', text: string, options: Options): string =>
  text ? QuenloMarkdownModel.markdownToHTML(`\\${command}{${text}}`, { ...options, renderElement: { startLine: 0 } }) : '';

/** The document in pieces, each of which is complete HTML: title, authors, and the blocks of the text. */
export function renderNoteBlocks(text: string, head: DocumentHead, options: Options): string[] {
  resetEquationCounter();
  const body = renderBlocks(text, { ...defaultRenderOptions, ...options });
  return [renderCommand('title', head.title, options), renderArticleAuthors(authorsToShow(head)), ...body].filter(Boolean);
}

/** A text that still carries its front matter, such as that of a converted PDF. */
export function renderWithFrontMatter(text: string, options: Options): string {
  resetEquationCounter();
  // A converted text may simply begin with a rule of dashes.
  const { content, contentStartLine, metadata } = parseFrontMatter(text, { onlyWithKeys: true });
  const startLine = contentStartLine && bodyLineOf(text);
  const body = renderBlocks(content, { ...defaultRenderOptions, ...options, startLine });
  const { title, authors } = (metadata || {}) as Record<string, unknown>;
  const head = [renderCommand('title', metadataText(title), options), renderCommand('author', metadataText(authors), options)];
  return [...head, ...body].join('');
}

/**
 * One block of the document rendered last. It goes on with the numbers that the block had. What fails gives "", and the whole
 * document is rendered in its place.
 */
export function renderInputFragment({ num, str, width, darkMode, isEditMode, renderElement }: InputRequest): string {
  resetEquationCounter(num);
  const options = { width, smiles: smilesTheme(darkMode), renderElement, showPageBreaks: isEditMode };
  return QuenloMarkdownModel.markdownToHTML(str, { ...defaultRenderOptions, ...options });
}

/** Exactly the given options, without those of documents. */
export function renderPlainHtml(text: string, options: Options): string {
  resetEquationCounter();
  return renderBlocks(text, options).join('');
}
