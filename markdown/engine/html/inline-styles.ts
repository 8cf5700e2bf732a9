import type { Parser } from '../framework';

export const injectInlineStyles = (parser: Parser): Parser => parser;
