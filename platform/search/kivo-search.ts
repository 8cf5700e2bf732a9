import { kivosWith } from '../kivos/records';
import type { Store } from '../store/store';
import { matchOf, phrase } from './passages';

const MOST_HITS = 50;

/** The kivos that hold all words of the query in their title, text or formula, the best first. */
export function searchKivos(store: Store, userId: number, origin: string, query: string, size = MOST_HITS, from = 0) {
  const words = query.split(/\s+/).filter(Boolean).map(phrase);
  if (!words.length) return [];
  const together = phrase(query);
  return kivosWith(store, userId, origin, words)
    .map(({ id, title, text, latex, images }) => {
      const score = matchOf(words, together, `${title}\n${text}\n${latex}`)?.score ?? 0;
      return { id, document_id: id, score, images, content: text };
    })
    .sort((a, b) => b.score - a.score)
    .slice(from, from + size);
}
