/** What could have stood where the text went wrong. A part of a class is a character or the ends of one or more ranges. */
export type Expectation =
  | { type: 'literal'; text: string; ignoreCase: false }
  | { type: 'class'; parts: (string | string[])[]; inverted: false; ignoreCase: false }
  | { type: 'end' };

/** Offsets count from 0, lines and columns from 1. */
export interface Place {
  offset: number;
  line: number;
  column: number;
}

/** Why a text is no molecule. Readers see the message beside their text. */
export class SmilesSyntaxError extends Error {
  override readonly name = 'SyntaxError';

  constructor(
    message: string,
    readonly location: number | { start: Place; end: Place },
    readonly expected: Expectation[] | null = null,
    readonly found: string | null = null,
  ) {
    super(message);
  }
}

const escapes: Record<string, string> = { '\0': '\\0', '\t': '\\t', '\n': '\\n', '\r': '\\r' };
const hexadecimal = (character: string) => character.charCodeAt(0).toString(16).toUpperCase().padStart(2, '0');
const escapeText = (text: string) =>
  text.replace(/[\\"]/g, '\\$&').replace(/\p{Cc}/gu, (character) => escapes[character] ?? `\\x${hexadecimal(character)}`);
const escapePart = (text: string) => escapeText(text).replace(/[\]^-]/g, '\\$&');

const describeRanges = (ends: string[]) =>
  ends
    .filter((_, index) => index % 2 === 0)
    .map((from, index) => `${escapePart(from)}-${escapePart(ends[2 * index + 1])}`)
    .join(', ');

function describe(expectation: Expectation): string {
  if (expectation.type === 'end') return 'end of input';
  if (expectation.type === 'literal') return `"${escapeText(expectation.text)}"`;
  return `[${expectation.parts.map((part) => (typeof part === 'string' ? escapePart(part) : describeRanges(part))).join('')}]`;
}

function list(descriptions: string[]): string {
  if (descriptions.length < 3) return descriptions.join(' or ');
  return `${descriptions.slice(0, -1).join(', ')}, or ${descriptions.at(-1)}`;
}

function placeOf(text: string, offset: number): Place {
  const lines = text.slice(0, offset).split('\n');
  return { offset, line: lines.length, column: (lines.at(-1)?.length ?? 0) + 1 };
}

export function unexpected(text: string, offset: number, expected: Expectation[]): SmilesSyntaxError {
  const code = text.codePointAt(offset);
  const found = code === undefined ? null : String.fromCodePoint(code);
  const wanted = list([...new Set(expected.map(describe))].sort());
  return new SmilesSyntaxError(
    `Expected ${wanted} but ${found === null ? 'end of input' : `"${escapeText(found)}"`} found.`,
    { start: placeOf(text, offset), end: placeOf(text, offset + (found?.length ?? 0)) },
    expected,
    found,
  );
}
