import type { BlockChanges, BlockRun } from './protocol';
import { shiftLines } from './shift-lines';

interface SentBlock {
  /** With the lines counted from the block's own first line: it stays the same when the text above it grows. */
  html: string;
  line: number;
}

function sentBlock(html: string): SentBlock {
  const line = Number(/ data_line_start="(\d+)"/.exec(html)?.[1] ?? 0);
  return { html: shiftLines(html, -line), line };
}

/** The longest row of places that rises: what stayed in its order while other things moved. */
function longestRise(places: number[]): Set<number> {
  const ends: number[] = [];
  const before: number[] = [];
  places.forEach((place, index) => {
    let [low, high] = [0, ends.length];
    while (low < high) {
      const middle = (low + high) >> 1;
      if (places[ends[middle]] < place) low = middle + 1;
      else high = middle;
    }
    before[index] = ends[low - 1] ?? -1;
    ends[low] = index;
  });
  const rise = new Set<number>();
  for (let index = ends.at(-1) ?? -1; index >= 0; index = before[index]) rise.add(places[index]);
  return rise;
}

/** For each block the index of the same one before, in rising order; -1 for those that are new. */
function matchBlocks(before: SentBlock[], now: SentBlock[]): number[] {
  const places = new Map<string, number>();
  // Blocks that look alike are told apart by their neighbours below.
  before.forEach(({ html }, index) => {
    places.set(html, places.has(html) ? -1 : index);
  });
  const found = now.map(({ html }) => places.get(html) ?? -1);
  const inOrder = longestRise(found.filter((place) => place >= 0));
  let next = 0;
  return now.map(({ html }, index) => {
    const isKept = found[index] >= next && inOrder.has(found[index]);
    const place = isKept ? found[index] : before[next]?.html === html ? next : -1;
    if (place >= next) next = place + 1;
    return place;
  });
}

/** The document as the page last got it. Of the next one only what changed is sent: all of it can be many megabytes. */
export class SentDocument {
  private blocks: SentBlock[] = [];
  private version = 0;

  /** What `blocks` need beside the document of that version; everything when the page has another one. */
  changesTo(blocks: string[], version: number): BlockChanges {
    const before = version === this.version ? this.blocks : [];
    const now = blocks.map(sentBlock);
    const matches = matchBlocks(before, now);

    const runs: BlockRun[] = [];
    const added: Uint8Array[] = [];
    const encoder = new TextEncoder();
    matches.forEach((from, index) => {
      const last = runs.at(-1);
      if (from < 0) {
        added.push(encoder.encode(blocks[index]));
        if (last && 'added' in last) last.added++;
        else runs.push({ added: 1 });
        return;
      }
      const shift = now[index].line - before[from].line;
      if (last && 'from' in last && last.from + last.count === from && last.shift === shift) last.count++;
      else runs.push({ from, count: 1, shift });
    });
    this.blocks = now;
    return { version: ++this.version, runs, ...joined(added) };
  }
}

function joined(parts: Uint8Array[]): Pick<BlockChanges, 'text' | 'ends'> {
  let end = 0;
  const ends = parts.map((part) => {
    end += part.length;
    return end;
  });
  const text = new Uint8Array(end);
  parts.forEach((part, index) => {
    text.set(part, ends[index] - part.length);
  });
  return { text, ends };
}
