import type { Token } from '../framework';
import type { ParserOptions } from '../options';

/** Prefix of the class that names a block by its first source line. */
export const PREVIEW_PARAGRAPH_PREFIX = 'preview-paragraph-';
/** The class of every block that carries its lines. */
export const PREVIEW_LINE_CLASS = 'preview-line';

/** Whether a block stands at the top level, where the preview looks for lines. */
export const hasLines = (token: Token): boolean => !!token.map && token.level === 0;

/**
 * Writes the source lines of a top-level block onto its opening element. The preview scrolls by them, and finds the block to
 * render again.
 */
export function addLineAttributes(token: Token, { startLine = 0 }: ParserOptions, firstClass = ''): void {
  if (!token.map) return;
  const start = startLine + token.map[0];
  const end = startLine + token.map[1];
  const lines = Array.from({ length: end - start }, (_, i) => start + i);
  const classes = [...(firstClass ? [firstClass] : []), PREVIEW_PARAGRAPH_PREFIX + start, PREVIEW_LINE_CLASS, ...lines];
  token.attrJoin('class', classes.join(' '));
  token.attrJoin('data_line_start', String(start));
  token.attrJoin('data_line_end', String(end - 1));
  token.attrJoin('data_line', `${start},${end}`);
  token.attrJoin('count_line', String(end - start));
}
