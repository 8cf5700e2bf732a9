import { turns } from '../jobs/turns';
import type { PagePlaces } from '../pdfs/page-texts';
import type { Store } from '../store/store';
import { lineAround, matchOf, passages, phrase, type Range, rangesOf, wantedBy } from './passages';

const MOST_HITS = 1000;
const MOST_PASSAGES = 50;
/** The index finds parts of words from this length on. */
const SHORTEST_INDEXED = 3;
/** It takes a millisecond for each letter, and more than these leave hardly a page out. */
const MOST_LETTERS = 40;

interface FoundPage extends PagePlaces {
  pdfId: string;
  filename: string;
  page: number;
  text: string;
}

/** A place in a PDF. `page` counts the uploaded file's pages; the outline is for matches over several lines. */
interface PdfHit extends ReturnType<typeof placeOf> {
  pdf_uuid: string;
  filename: string;
  page: number;
  page_width: number;
  page_height: number;
  text: string;
}

/** The pages of a user's PDFs that hold all the parts, or nearly. Each is read when its turn comes: a common word is on thousands. */
async function* pagesWith(store: Store, userId: number, parts: readonly string[]): AsyncGenerator<FoundPage> {
  const indexed = parts.map((part) => [...part].slice(0, MOST_LETTERS)).filter(({ length }) => length >= SHORTEST_INDEXED);
  const pages = store.all<{ id: number; pdfId: string; filename: string; page: number }>(
    `SELECT pdf_pages.id, pdf_id AS pdfId, input_file AS filename, page FROM pdf_pages JOIN pdfs ON pdfs.id = pdf_id
     WHERE user_id = :userId AND status = 'completed'
       ${indexed.length ? 'AND pdf_pages.id IN (SELECT rowid FROM pdf_words WHERE pdf_words MATCH :match)' : ''}
     ORDER BY modified_at DESC, pdf_id, page`,
    { userId, ...(indexed.length && { match: indexed.map((part) => `"${part.join('').replaceAll('"', '""')}"`).join(' AND ') }) },
  );
  const turn = turns();
  for (const { id, ...page } of pages) {
    await turn();
    const row = store.get<{ text: string; lines: string }>('SELECT text, lines FROM pdf_pages WHERE id = :id', { id });
    if (row) yield { ...page, text: row.text, ...(JSON.parse(row.lines) as PagePlaces) };
  }
}

/** Every place in the user's PDFs where the words stand as typed. */
export async function searchInPdfs(store: Store, userId: number, query: string, size = MOST_HITS, from = 0): Promise<PdfHit[]> {
  const hits: PdfHit[] = [];
  // Inside a paragraph there is one blank between two words, also at the end of a line.
  const words = query.trim().replace(/\s+/g, ' ');
  const pattern = phrase(query);
  if (!words || !size) return hits;
  for await (const found of pagesWith(store, userId, [words]))
    for (const range of rangesOf(pattern, found.text)) {
      const { pdfId: pdf_uuid, filename, page, width: page_width, height: page_height } = found;
      hits.push({ pdf_uuid, filename, page, page_width, page_height, text: lineAround(found.text, range), ...placeOf(found, range) });
      if (hits.length >= from + size) return hits.slice(from);
    }
  return hits.slice(from);
}

/** The paragraphs that hold all words of the query, the best first. */
export async function searchPdfPassages(store: Store, userId: number, query: string, size = MOST_PASSAGES, from = 0) {
  const wanted = wantedBy(query);
  const found = [];
  for await (const page of wanted.words.length ? pagesWith(store, userId, wanted.words) : [])
    for (const passage of passages(page.text)) {
      const content = page.text.slice(passage.start, passage.end);
      const match = matchOf(wanted, content);
      if (match) found.push({ page, passage, content, ...match });
    }
  const best = found.sort((a, b) => b.score - a.score).slice(from, from + size);
  return best.map(({ page: { pdfId, page, filename, ...places }, passage, content, ranges, score }) => {
    const { width: page_width, height: page_height } = places;
    const [first] = ranges;
    return {
      document_id: `${pdfId}-${page}-${passage.start}`,
      score,
      pdf_info: { pdf_uuid: pdfId, page, page_height, page_width, filename },
      region: placeOf(places, { start: passage.start + first.start, end: passage.start + first.end }).region,
      paragraph_info: passage.headings,
      content,
      matches: { content: ranges },
      document_offset: first,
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
