import { type Found, passages } from './passages';
import { holds, shareOf, type Wanted } from './wanted';

/** The scores of paragraphs that hold all words, if need be with their headings and the name of their file, are above this. */
const APART = -1;

/** Places that hold only some of the words are of use where there are no better ones. */
export function withoutApart<Place extends { score: number }>(places: Place[]): Place[] {
  const whole = places.filter(({ score }) => score > APART);
  return whole.length ? whole : places;
}

/**
 * Where the words stand in a file without a paragraph that holds them all: the best one for each, or only those whose headings, or the
 * name of the file, hold the others. Nowhere, when the file lacks a word. Their scores are not above 0, as those of all other paragraphs are.
 */
export function placesApart<Source extends { text: string }>({ patterns }: Wanted, name: string, texts: Source[]): Found<Source>[] {
  const inName = patterns.map((word) => holds(name, word));
  const places = texts.flatMap((source) =>
    [...passages(source.text)].flatMap((passage) => {
      const content = source.text.slice(passage.start, passage.end);
      const held = patterns.map((word) => holds(content, word));
      const count = held.filter(Boolean).length;
      if (!count) return [];
      const headings = Object.values(passage.headings).join('\n');
      const isWhole = patterns.every((word, i) => held[i] || inName[i] || holds(headings, word));
      const fit = (count + shareOf(patterns, content)) / (patterns.length + 1);
      return { source, passage, content, held, score: fit + (isWhole ? APART : APART - 1) };
    }),
  );
  places.sort((a, b) => b.score - a.score);
  const best = patterns.map((_, word) => places.find(({ held }) => held[word]));
  if (!best.every((place, word) => place || inName[word])) return [];
  return withoutApart([...new Set(best)].filter((place) => !!place));
}
