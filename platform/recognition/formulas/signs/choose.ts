import type { Candidate } from './candidates';

const kept = 24;
/** What it costs to leave a piece out. Specks were taken away before. */
const lost = 8;

/**
 * The candidates that make the most sense together, each piece in one of them at most. `chances` says how likely each is a sign. Whatever isn't
 * chosen has to be none.
 */
export function chooseSigns(candidates: readonly Candidate[], chances: readonly number[], count: number): number[] {
  const gains = chances.map((chance) => Math.log((chance + 1e-4) / (1 - chance + 1e-4)));
  const withFirst = Array.from({ length: count }, (): number[] => []);
  candidates.forEach(({ pieces }, i) => {
    withFirst[pieces[0]].push(i);
  });
  let partial: { chosen: number[]; used: Set<number>; gain: number }[] = [{ chosen: [], used: new Set(), gain: 0 }];
  for (let piece = 0; piece < count; piece++) {
    partial = partial
      .flatMap((before) => {
        if (before.used.has(piece)) return [before];
        const ways = withFirst[piece]
          .filter((i) => !candidates[i].pieces.some((member) => before.used.has(member)))
          .map((i) => ({
            chosen: [...before.chosen, i],
            used: candidates[i].pieces.length > 1 ? new Set([...before.used, ...candidates[i].pieces]) : before.used,
            gain: before.gain + gains[i],
          }));
        return [...ways, { ...before, gain: before.gain - lost }];
      })
      .sort((a, b) => b.gain - a.gain)
      .slice(0, kept);
  }
  return partial[0].chosen;
}
