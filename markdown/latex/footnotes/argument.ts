import { findEndMarker } from '../../engine/scan/braces';
import { reNumber } from '../../engine/scan/patterns';

const blanks = /[ \t\n]*/y;
export function skipBlanks(text: string, from: number): number {
  blanks.lastIndex = from;
  blanks.exec(text);
  return blanks.lastIndex;
}

export interface FootnoteNumber {
  numbered?: string;
  end: number;
}

/** The [number] at a position. Empty brackets ask for the next number; any other text makes it no footnote. */
export function readNumber(text: string, pos: number): FootnoteNumber | undefined {
  if (text[pos] !== '[') return { end: pos };
  const { res, content = '', nextPos = 0 } = findEndMarker(text, pos, '[', ']');
  if (!res || (content.trim() && !reNumber.test(content))) return undefined;
  return { numbered: content.trim() ? content : undefined, end: skipBlanks(text, nextPos) };
}

export interface FootnoteArgument extends FootnoteNumber {
  content: string;
}

/** Reads [number]{text} behind the name of a command. */
export function readFootnoteArgument(text: string, from: number): FootnoteArgument | undefined {
  const number = readNumber(text, skipBlanks(text, from));
  const group = number && findEndMarker(text, number.end);
  if (!group?.res) return undefined;
  return { numbered: number?.numbered, content: group.content ?? '', end: group.nextPos ?? 0 };
}

/** Where the text of a note stands that ends, with its closing bracket, at a position. */
export const placeOfText = (end: number, { length }: string) => ({ start_content: end - 1 - length, end_content: end - 1 });
