// The line numbers of a rendered block move when lines are added above it, and nothing else about it changes.
const classes = /(?<=preview-paragraph-)(\d+) preview-line((?: \d+)+)/g;
const attributes = /(?<= data_(?:line_start|line_end|parent_line_start)=")\d+(?=")|(?<= data_line=")(\d+),(\d+)(?=")/g;

/** Moves the source lines in the text of a class attribute. */
export const shiftClass = (names: string, by: number): string =>
  names.replace(
    classes,
    (_, first: string, lines: string) => `${+first + by} preview-line${lines.replace(/\d+/g, (line) => `${+line + by}`)}`,
  );

/** Moves the source lines in the values of line attributes. */
export const shiftNumbers = (value: string, by: number): string => value.replace(/\d+/g, (line) => `${+line + by}`);

export const shiftLines = (html: string, by: number): string =>
  by && html.includes('preview-line') ? shiftClass(html, by).replace(attributes, (value) => shiftNumbers(value, by)) : html;
