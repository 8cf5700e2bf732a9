// A note is rendered again after every edit, and its molecules are mostly those of the last time.

/** In characters: a large peptide takes as much as a hundred drugs. */
const capacity = 10_000_000;
const drawings = new Map<string, string>();
let size = 0;

export const recallDrawing = (key: string): string | undefined => drawings.get(key);

/** Keeps what was used last. */
export function rememberDrawing(key: string, markup: string): void {
  if (!drawings.delete(key)) size += key.length + markup.length;
  drawings.set(key, markup);
  for (const [oldest, drawing] of drawings) {
    if (size <= capacity) break;
    drawings.delete(oldest);
    size -= oldest.length + drawing.length;
  }
}
