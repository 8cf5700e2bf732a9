/** A line that its author has switched off. */
export const isComment = (line: string): boolean => line.trimStart().startsWith('%');

export const withoutCommentLines = (text: string): string => text.replace(/^[^\S\n]*%.*\n?/gm, '');

const rowEnd = String.raw`(?<!\\)(?:\\\\)+(?:\s*\[[^[\]\n]*\])?|\\(?:h|hh|hdash)line|\\cline\s*\{[^{}\n]*\}`;
const behindRow = new RegExp(String.raw`(^|${rowEnd})[^\S\n]*%[^\n&\\]*(?=\n)`, 'g');

/** The body of a table without comments. Other "%" are text: few write `\%` for the percents of a cell. */
export const withoutTableComments = (body: string): string =>
  body.includes('%') ? body.replace(behindRow, '$1').replace(/\n[^\S\n]*%.*/g, '') : body;
