import { turns } from '../jobs/turns';
import type { PagePlaces } from '../pdfs/page-texts';
import type { Store } from '../store/store';
import { notIndexed } from './page-index';
import { beginningOf, bestPassages, lineAround, placesAsTyped, placesOf, type Range, scoreOf, type Wanted, wantedBy } from './passages';
import { fixedParts, spellingsOf } from './phrase';

const MOST_HITS = 1000;
const MOST_PASSAGES = 50;
/** The index finds parts of words from this length on. */
const SHORTEST_INDEXED = 3;
/** It takes a millisecond for each letter of the query, and more than these leave hardly a page out. */
const MOST_LETTERS = 40;

interface PageText {
  id: number;
  pdfId: string;
  filename: string;
  page: number;
  text: string;
  /** How well the file's name fits; for its first page alone. */
  named: number;
}
type FoundPage = Omit<PageText, 'text' | 'named'>;

const anyOf = (spellings: string[]) => `(${spellings.map((part) => `"${part.replaceAll('"', '""')}"`).join(' OR ')})`;

/** The first pages of the PDFs that have such a name. */
const pagesNamed = (store: Store, userId: number, wanted: Wanted) =>
  store
    .all<{ id: string; filename: string }>(
      "SELECT id, input_file AS filename FROM pdfs WHERE user_id = :userId AND status = 'completed' ORDER BY modified_at DESC",
      { userId },
    )
    .map(({ id, filename }) => ({ pdfId: id, filename, named: scoreOf(wanted, filename) }))
    .filter(({ named }) => named)
    .sort((a, b) => b.named - a.named)
    .flatMap((pdf) => {
      const first = store.get<{ id: number; page: number }>('SELECT id, page FROM pdf_pages WHERE pdf_id = :id ORDER BY page LIMIT 1', {
        id: pdf.pdfId,
      });
      return first ? { ...pdf, ...first } : [];
    });

/**
 * The pages of a user's PDFs that hold all the words, or nearly, after those of files with such a name. Each is read when its turn
 * comes: a common word is on thousands.
 */
async function* pagesWith(store: Store, userId: number, wanted: Wanted): AsyncGenerator<PageText> {
  let lettersLeft = MOST_LETTERS;
  const indexed = wanted.words.flatMap(fixedParts).flatMap((part) => {
    const letters = [...part].slice(0, lettersLeft);
    if (letters.length < SHORTEST_INDEXED) return [];
    lettersLeft -= letters.length;
    return [spellingsOf(letters.join(''))];
  });
  const pages = store.all<FoundPage>(
    `SELECT pdf_pages.id, pdf_id AS pdfId, input_file AS filename, page FROM pdf_pages JOIN pdfs ON pdfs.id = pdf_id
     WHERE user_id = :userId AND status = 'completed'
       ${indexed.length ? `AND pdf_pages.id IN (SELECT rowid FROM pdf_words WHERE pdf_words MATCH :match UNION ALL ${notIndexed})` : ''}
     ORDER BY modified_at DESC, pdf_id, page`,
    { userId, ...(indexed.length && { match: indexed.map(anyOf).join(' AND ') }) },
  );
  const turn = turns();
  const named = pagesNamed(store, userId, wanted);
  const isNamed = new Set(named.map(({ id }) => id));
  for (const page of [...named, ...pages.filter(({ id }) => !isNamed.has(id)).map((one) => ({ ...one, named: 0 }))]) {
    await turn();
    const row = store.get<{ text: string }>('SELECT text FROM pdf_pages WHERE id = :id', { id: page.id });
    if (row) yield { ...page, ...row };
  }
}

/** The places of a page's lines. None are left when its PDF was deleted meanwhile. */
function linesOf(store: Store, { id }: PageText): PagePlaces | undefined {
  const row = store.get<{ lines: string }>('SELECT lines FROM pdf_pages WHERE id = :id', { id });
  return row && JSON.parse(row.lines);
}

/** Every place in the user's PDFs where the words stand as typed, or else the paragraphs that hold them all. */
export async function searchInPdfs(store: Store, userId: number, query: string, size = MOST_HITS, from = 0) {
  const wanted = wantedBy(query);
  const hits = (page: PageText, ranges: Range[]) => hitsIn(store, page, ranges);
  return placesAsTyped(pagesWith(store, userId, wanted), query, wanted, [size, from], hits, (page) => beginning(store, page));
}

/** A PDF that only its name has found shows with its first line. */
function beginning(store: Store, page: PageText) {
  const { start } = beginningOf(page.text);
  return hitsIn(store, page, [{ start, end: start }]).map((hit) => ({ ...hit, found: '' }));
}

/** `page` counts the uploaded file's pages; the outline is for matches over several lines. */
function hitsIn(store: Store, source: PageText, ranges: Range[]) {
  const places = ranges.length ? linesOf(store, source) : undefined;
  if (!places) return [];
  const { pdfId: pdf_uuid, filename, page, text } = source;
  return ranges.map((range) => ({
    pdf_uuid,
    filename,
    page,
    page_width: places.width,
    page_height: places.height,
    text: lineAround(text, range),
    found: text.slice(range.start, range.end),
    ...placeOf(places, range),
  }));
}

/** The paragraphs that hold all words of the query, the best first. */
export async function searchPdfPassages(store: Store, userId: number, query: string, size = MOST_PASSAGES, from = 0) {
  const wanted = wantedBy(query);
  const best = wanted.words.length ? await bestPassages(pagesWith(store, userId, wanted), wanted, size, from) : [];
  return best.flatMap(({ source, passage, content, score }) => {
    const places = linesOf(store, source);
    if (!places) return [];
    const { pdfId: pdf_uuid, page, filename } = source;
    const ranges = placesOf(wanted, content);
    const [first = { start: 0, end: 0 }] = ranges;
    return {
      document_id: `${pdf_uuid}-${page}-${passage.start}`,
      score,
      pdf_info: { pdf_uuid, page, page_height: places.height, page_width: places.width, filename },
      region: placeOf(places, { start: passage.start + first.start, end: passage.start + first.end }).region,
      paragraph_info: passage.headings,
      content,
      matches: { content: ranges },
      document_offset: ranges[0],
    };
  });
}

type Point = [x: number, y: number];

/** The lines of a match: the first one's number, the box around them and their outline. */
function placeOf({ lines }: PagePlaces, { start, end }: Range) {
  const first = Math.max(
    0,
    lines.findLastIndex(([begins]) => begins <= start),
  );
  const held = [lines[first]];
  for (const next of lines.slice(first + 1)) {
    const [, , top] = held[held.length - 1];
    // A match that goes on at the top of the next column is shown where it begins.
    if (next[0] >= end || next[2] < top) break;
    held.push(next);
  }
  const left = Math.min(...held.map(([, x]) => x));
  const top = Math.min(...held.map(([, , y]) => y));
  const region = {
    top_left_x: left,
    top_left_y: top,
    width: Math.max(...held.map(([, x, , width]) => x + width)) - left,
    height: Math.max(...held.map(([, , y, , height]) => y + height)) - top,
  };
  const right = held.flatMap(([, x, y, width, height]): Point[] => [
    [x + width, y],
    [x + width, y + height],
  ]);
  const back = held.toReversed().flatMap(([, x, y, , height]): Point[] => [
    [x, y + height],
    [x, y],
  ]);
  const outline = [...back.slice(-1), ...right, ...back.slice(0, -1)];
  return { line: first, region, cnt: outline };
}
