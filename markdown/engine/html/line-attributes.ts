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
  let classes = `${firstClass && `${firstClass} `}${PREVIEW_PARAGRAPH_PREFIX}${start} ${PREVIEW_LINE_CLASS}`;
  for (let line = start; line < end; line++) classes += ` ${line}`;
  const attributes: [string, string][] = [
    ['class', classes],
    ['data_line_start', String(start)],
    ['data_line_end', String(end - 1)],
    ['data_line', `${start},${end}`],
    ['count_line', String(end - start)],
  ];
  if (!token.attrs) token.attrs = attributes;
  else for (const [name, value] of attributes) token.attrJoin(name, value);
}
