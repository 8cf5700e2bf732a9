import type { Parser, RenderRule } from '../framework';

/** Prefix of the class that names a block by its first source line. */
export const PREVIEW_PARAGRAPH_PREFIX = 'preview-paragraph-';
/** The class of every block that carries its lines. */
export const PREVIEW_LINE_CLASS = 'preview-line';

export const code_block_injectLineNumbers: RenderRule = () => '';

export const injectLabelIdToParagraph = (parser: Parser): Parser => parser;

export const withLineNumbers = (parser: Parser): Parser => parser;

export const injectRenderRules = (parser: Parser): Parser => parser;
