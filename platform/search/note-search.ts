import { turns } from '../jobs/turns';
import type { Store } from '../store/store';
import { noteTexts } from './note-texts';
import { lineAround, matchOf, type Passage, passages, phrase, type Range, rangesOf, type Wanted, wantedBy } from './passages';

const MOST_HITS = 1000;
const bytes = (text: string, end: number) => Buffer.byteLength(text.slice(0, end));

/** Every place in the user's notes where the words stand as typed. The editor takes these offsets as bytes. */
export async function searchInNotes(store: Store, userId: number, query: string, size = MOST_HITS, from = 0) {
  const hits: { uuid: string; title: string; exact_offset: Range; match: string }[] = [];
  if (!query.trim()) return hits;
  const pattern = phrase(query);
  for await (const { uuid, title, text } of noteTexts(store, userId)) {
    for (const range of rangesOf(pattern, text)) {
      const exact_offset = { start: bytes(text, range.start), end: bytes(text, range.end) };
      hits.push({ uuid, title, exact_offset, match: lineAround(text, range) });
      if (hits.length >= from + size) return hits.slice(from);
    }
  }
  return hits.slice(from);
}

const MOST_PASSAGES = 50;

/** The paragraphs that hold all words of the query, the best first: those with the words together, and with many of them for their length. */
export async function searchPassages(store: Store, userId: number, query: string, size = MOST_PASSAGES, from = 0) {
  const wanted = wantedBy(query);
  const turn = turns();
  const found: Found[] = [];
  for await (const { uuid, title, text } of wanted.words.length ? noteTexts(store, userId) : []) {
    if (wanted.patterns.some((word) => text.search(word) < 0)) continue;
    for (const passage of passages(text)) {
      const others = turn();
      if (others) await others;
      const content = text.slice(passage.start, passage.end);
      const match = matchOf(wanted, content);
      if (match) found.push({ uuid, title, passage, content, ...match });
    }
  }
  const best = found.sort((a, b) => b.score - a.score).slice(from, from + size);
  return best.map((one) => hit(one, inHeadings(one.passage, wanted)));
}

interface Found {
  uuid: string;
  title: string;
  passage: Passage;
  content: string;
  ranges: Range[];
  score: number;
}

/** Where the headings above a passage hold the words, by the names under which they are sent. */
function inHeadings({ headings }: Passage, { patterns, together }: Wanted): Record<string, Range[]> {
  const ranges = Object.entries(headings).map(([kind, heading]) => {
    const exact = rangesOf(together, heading);
    return [`paragraph_info.${kind}`, exact.length ? exact : patterns.flatMap((word) => rangesOf(word, heading))] as const;
  });
  return Object.fromEntries(ranges.filter(([, found]) => found.length));
}

const hit = ({ uuid, title, passage, content, ranges, score }: Found, headingMatches: Record<string, Range[]>) => ({
  document_id: `${uuid}-${passage.start}`,
  score,
  note_info: { note_uuid: uuid, filename: title },
  // One place to open for each paragraph.
  note_offsets: [{ start: passage.start + ranges[0].start, end: passage.start + ranges[0].end }],
  paragraph_info: passage.headings,
  // A heading stands among the headings already.
  ...(passage.isHeading
    ? { content: '', matches: headingMatches }
    : { content, matches: { ...headingMatches, content: ranges }, document_offset: ranges[0] }),
});
