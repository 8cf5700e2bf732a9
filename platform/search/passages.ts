import { turns } from '../jobs/turns';
import { phrase } from './phrase';

export interface Range {
  start: number;
  end: number;
}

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

/** A word that ends a sentence stands without its full stop elsewhere. */
const withoutStop = (word: string) => word.replace(/(?<=[\p{L}\p{N}])[.,;:!?]+$/u, '');

export function wantedBy(query: string): Wanted {
  const typed = Array.from(query.toLowerCase().matchAll(typedWord), ([word, quoted]) => quoted?.trim() ?? withoutStop(word)).slice(
    0,
    MOST_WORDS,
  );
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

/** Where a paragraph holds the words: all of them together if it can be. */
export function placesOf({ patterns, together }: Wanted, content: string): Range[] {
  const exact = rangesOf(together, content);
  return exact.length ? exact : patterns.flatMap((word) => rangesOf(word, content));
}

/** So many places of a word tell as much as all of them: a letter stands everywhere. */
const MOST_COUNTED = 10;

function lengthOf(pattern: RegExp, text: string): number {
  let length = 0;
  let count = 0;
  for (const [found] of text.matchAll(pattern)) {
    length += found.length;
    if (++count === MOST_COUNTED) break;
  }
  return length;
}

/** How well a paragraph fits, or 0 when a word is missing. It is above 1 when they stand together. Paragraphs of all kinds of files are compared by it. */
export function scoreOf({ patterns, together }: Wanted, content: string): number {
  if (patterns.some((word) => content.search(word) < 0)) return 0;
  const exact = lengthOf(together, content);
  return exact ? 1 + exact / content.length : patterns.reduce((sum, word) => sum + lengthOf(word, content), 0) / content.length;
}

/** The first paragraph: what shows of a file that was found by its name. */
export const beginningOf = (text: string): Passage => passages(text).next().value ?? { start: 0, end: 0, headings: {}, isHeading: false };

export interface Found<Source> {
  source: Source;
  passage: Passage;
  content: string;
  score: number;
}

/** Among so many paragraphs that hold the words together, older texts would hardly bring a better one. */
const ENOUGH = 5000;

/**
 * The paragraphs that hold all words, the best first: those of a file with that name, then those with the words together, and with
 * many of them for their length.
 */
export async function bestPassages<Source extends { text: string; named: number }>(
  sources: AsyncIterable<Source> | Source[],
  wanted: Wanted,
  size: number,
  from: number,
) {
  const found: Found<Source>[] = [];
  let together = 0;
  const turn = turns();
  for await (const source of sources) {
    const { text, named } = source;
    const beginning = named ? beginningOf(text) : undefined;
    if (beginning) found.push({ source, passage: beginning, content: text.slice(beginning.start, beginning.end), score: 1 + named });
    if (wanted.patterns.some((word) => text.search(word) < 0)) continue;
    for (const passage of passages(text)) {
      if (passage.start === beginning?.start) continue;
      const others = turn();
      if (others) await others;
      const content = text.slice(passage.start, passage.end);
      const score = scoreOf(wanted, content);
      if (score) found.push({ source, passage, content, score });
      if (score > 1) together++;
    }
    if (together >= ENOUGH) break;
  }
  return found.sort((a, b) => b.score - a.score).slice(from, from + size);
}

/**
 * Every place where the words stand as typed, or else the paragraphs that hold them all. `hitsIn` tells of places in a file, and
 * `beginning` of one that only its name has found.
 */
export async function placesAsTyped<Source extends { text: string; named: number }, Hit>(
  sources: AsyncIterable<Source>,
  query: string,
  wanted: Wanted,
  [size, from]: [size: number, from: number],
  hitsIn: (source: Source, ranges: Range[]) => Hit[],
  beginning: (source: Source) => Hit[],
): Promise<Hit[]> {
  const hits: Hit[] = [];
  if (!wanted.words.length || !size) return hits;
  const pattern = phrase(query);
  const apart: Source[] = [];
  for await (const source of sources) {
    const ranges = rangesOf(pattern, source.text);
    hits.push(...(ranges.length || !source.named ? hitsIn(source, ranges) : beginning(source)));
    if (hits.length >= from + size) return hits.slice(from, from + size);
    if (!hits.length && wanted.patterns.every((word) => source.text.search(word) >= 0)) apart.push(source);
  }
  if (hits.length) return hits.slice(from);
  const turn = turns();
  for (const { source, passage, content } of await bestPassages(apart, wanted, size, from)) {
    const [{ start, end }] = placesOf(wanted, content);
    hits.push(...hitsIn(source, [{ start: passage.start + start, end: passage.start + end }]));
    await turn();
  }
  return hits;
}
