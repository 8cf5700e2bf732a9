export interface Range {
  start: number;
  end: number;
}

/** Finds what a person typed, in any letter case and with any blanks between the words. */
export const phrase = (query: string) =>
  new RegExp(
    query
      .trim()
      .split(/\s+/)
      .map((word) => word.replace(/[\\^$.*+?()[\]{}|/-]/g, '\\$&'))
      .join('\\s+'),
    'gi',
  );

/** What somebody looks for with all his words, wherever they stand; best is where they stand together. */
export interface Wanted {
  words: string[];
  patterns: RegExp[];
  together: RegExp;
}

/** Whoever pastes a whole page into the search finds it by its beginning. */
const MOST_WORDS = 32;

/** A word, or several in quotation marks that belong together. */
const typedWord = /["“„]([^"“”]*[^"“”\s][^"“”]*)["“”]|\S+/g;

export function wantedBy(query: string): Wanted {
  const typed = Array.from(query.toLowerCase().matchAll(typedWord), ([word, quoted]) => quoted?.trim() ?? word).slice(0, MOST_WORDS);
  const words = [...new Set(typed)];
  return { words, patterns: words.map(phrase), together: phrase(typed.join(' ')) };
}

/** A letter can stand in a long text a million times. */
const MOST_RANGES = 1000;

export function rangesOf(pattern: RegExp, text: string): Range[] {
  const ranges: Range[] = [];
  for (const { index, 0: found } of text.matchAll(pattern))
    if (ranges.push({ start: index, end: index + found.length }) === MOST_RANGES) break;
  return ranges;
}

const BEFORE = 30;
const AFTER = 120;

/** The line around a match, short enough for a list, with the match near its start. */
export function lineAround(text: string, { start, end }: Range): string {
  const lineStart = text.lastIndexOf('\n', start - 1) + 1;
  const lineEnd = text.indexOf('\n', end);
  const from = Math.max(lineStart, start - BEFORE);
  const to = Math.min(lineEnd < 0 ? text.length : lineEnd, end + AFTER);
  return `${from > lineStart ? '…' : ''}${text.slice(from, to).trim()}`.toWellFormed();
}

export interface Passage extends Range {
  /** The headings above it, by their kind. */
  headings: Record<string, string>;
  /** It is nothing else than the last of them. */
  isHeading: boolean;
}

const levels = ['title', 'heading1', 'section', 'heading2', 'subsection', 'heading3', 'subsubsection', 'heading4', 'heading5', 'heading6'];
const rank = (kind: string) => levels.indexOf(kind);

/** The kind and the words of a line that is a heading. */
function headingOf(line: string): [string, string] | undefined {
  const [, kind, latex] = /^\s*\\(title|section|subsection|subsubsection)\*?\{(.*?)\}\s*(?:\\label\{[^}]*\}\s*)?$/.exec(line) ?? [];
  if (kind) return [kind, latex];
  const [, signs, words] = /^(#{1,6})\s+(.+)$/.exec(line) ?? [];
  if (signs) return [`heading${signs.length}`, words];
}

/** The paragraphs of a text, each with the headings that it stands under. */
export function* passages(text: string): Generator<Passage> {
  let headings: Record<string, string> = {};
  for (const { index, 0: paragraph } of text.matchAll(/\S[^\n]*(?:\n[^\n]*\S[^\n]*)*/g)) {
    const heading = headingOf(paragraph.split('\n', 1)[0]);
    if (heading) {
      const above = Object.entries(headings).filter(([kind]) => rank(kind) < rank(heading[0]));
      headings = Object.fromEntries([...above, heading]);
    }
    yield { start: index, end: index + paragraph.length, headings, isHeading: !!heading && !paragraph.includes('\n') };
  }
}

/** Where all words stand in a paragraph, and how well it fits. Paragraphs of all kinds of files are compared by this score. */
export function matchOf({ patterns, together }: Wanted, content: string): { ranges: Range[]; score: number } | undefined {
  const ranges = patterns.map((word) => rangesOf(word, content));
  if (ranges.some((one) => !one.length)) return undefined;
  const exact = rangesOf(together, content);
  const all = exact.length ? exact : ranges.flat();
  return { ranges: all, score: (exact.length ? 1 : 0) + all.reduce((sum, { start, end }) => sum + end - start, 0) / content.length };
}
