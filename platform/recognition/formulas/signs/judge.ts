import { readFileSync } from 'node:fs';
import { middle } from '../../../formulas/geometry';
import { alone, contextNetwork } from '../../context-network';
import { type StoredLayer, type StoredNetwork, signNetwork } from '../../stored-network';
import type { Blob } from './blobs';
import type { Candidate } from './candidates';
import type { Ink } from './ink';
import { patchOf, patchSide, proportionOf } from './patch';
import { strokeOf } from './stroke';

/** What a candidate is in its formula. */
export interface Judgement {
  /** How likely each sign of the table is; then the bar of a fraction, and ink that is no sign. */
  meaning: Float32Array;
  /** The size of its font, and how far its baseline lies below its middle, in points. */
  em: number;
  drop: number;
}

function readNetworks() {
  const weights: StoredNetwork & { context: Record<string, StoredLayer> } = JSON.parse(
    readFileSync(new URL('./weights.json', import.meta.url), 'utf8'),
  );
  return { look: signNetwork(weights, patchSide, 1), judge: contextNetwork(weights.context) };
}

let networks: ReturnType<typeof readNetworks> | undefined;

/** How likely ink is each sign of the table, by its shape alone. The last number is for ink that is no sign. */
export function look(ink: Ink, blob: Blob): Float32Array {
  networks ??= readNetworks();
  const proportion = proportionOf(blob);
  return networks.look(patchOf(ink, blob), [proportion, proportion ** 2]);
}

/** Looks at all candidates of a formula together. `looks` is what each is by itself. */
export function judge(ink: Ink, candidates: readonly Candidate[], looks: readonly Float32Array[], letter: number): Judgement[] {
  networks ??= readNetworks();
  const level = candidates.reduce((sum, { blob }) => sum + middle(blob), 0) / candidates.length;
  const placed = candidates.map(({ pieces, blob }) => ({ members: pieces, box: blob }));
  const known = candidates.map(({ blob }, i) => alone(placed[i], looks[i], letter, level, [(5 * strokeOf(ink, blob)) / letter]));
  return networks.judge(known, placed, letter).map(({ meaning, place: [size, drop] }) => ({
    meaning,
    em: Math.exp(size) * letter,
    drop: drop * letter,
  }));
}
