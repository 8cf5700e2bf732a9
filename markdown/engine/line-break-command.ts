import type { Token } from './framework';
import type { ParserOptions } from './options';

// From the first title or section on, `\\` breaks the line. A block that is rendered alone has no heading before it, so the
// line of the last document's first heading is kept.
let firstHeadingLine = Number.POSITIVE_INFINITY;

export function rememberFirstHeading(tokens: Token[], { lineNumbering, startLine = 0, renderElement }: ParserOptions): void {
  if (!lineNumbering || renderElement?.startLine !== undefined) return;
  const heading = tokens.find((token) => token.envToInline?.doubleSlashToSoftBreak);
  firstHeadingLine = heading?.map ? heading.map[0] + startLine : Number.POSITIVE_INFINITY;
}

export const startsBehindFirstHeading = ({ renderElement }: ParserOptions): boolean =>
  renderElement?.startLine !== undefined && renderElement.startLine > firstHeadingLine;
