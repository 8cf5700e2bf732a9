import { type Box, height, middle, width } from '../formulas/geometry';
import { positive, probabilities } from './network-layers';
import { quickLayers } from './quick-layers';
import { layerOf, type StoredLayer } from './stored-network';

type Rows = (rows: Float32Array) => Float32Array;

/** What may be a sign: the numbers of its strokes or pieces, and where it lies. */
export interface Placed {
  members: readonly number[];
  box: Box;
}

const heads = 4;
/** Each sign is compared with each other one. Where lines are crossed out, and in drawings, there are thousands, which are judged in parts. */
const mostSigns = 300;

/**
 * Returns a function that looks at all signs of a formula together: each may ask all others what they are and where they lie. It takes what is
 * known of each sign alone, and the usual height of letters, and gives two answers for each: what it means, and how it stands there.
 */
export function contextNetwork(table: Record<string, StoredLayer>) {
  const names = Object.keys(table);
  const quick = new Map(quickLayers(names.map((name) => layerOf(table[name]))).map((layer, i) => [names[i], layer]));
  const layer = (name: string) => quick.get(name) as Rows;
  const [enter, between, heed, mean, stand] = ['enter', 'between', 'heed', 'mean', 'stand'].map(layer);
  const layers = Array.from({ length: table.heed.bias.length / heads }, (_, i) => ({
    ask: layer(`layers.${i}.ask`),
    take: layer(`layers.${i}.take`),
    grow: layer(`layers.${i}.grow`),
    shrink: layer(`layers.${i}.shrink`),
  }));

  const judge = (alone: readonly Float32Array[], placed: readonly Placed[], unit: number) => {
    const states = enter(joined(alone));
    const size = states.length / placed.length;
    // How much signs heed each other by their places alone: for each head of each layer, from each sign to each other one.
    const near = placed.map((sign) => heed(positive(between(joined(placed.map((other) => beside(sign, other, unit)))))));
    layers.forEach(({ ask, take, grow, shrink }, i) => {
      const asked = ask(even(states, size));
      add(states, take(joined(near.map((places, from) => answers(asked, size, from, places, i * heads)))));
      add(states, shrink(positive(grow(even(states, size)))));
    });
    const last = even(states, size);
    const [meaning, place] = [mean(last), stand(last)];
    const part = (all: Float32Array, i: number) => all.subarray((i * all.length) / placed.length, ((i + 1) * all.length) / placed.length);
    return placed.map((_, i) => ({ meaning: probabilities(part(meaning, i)), place: part(place, i) }));
  };

  return (alone: readonly Float32Array[], placed: readonly Placed[], unit: number) => {
    const fromLeft = [...placed.keys()].sort((a, b) => placed[a].box.left - placed[b].box.left);
    const result = Array<ReturnType<typeof judge>[number]>(placed.length);
    for (let at = 0; at < placed.length; at += mostSigns) {
      const some = placed.length > mostSigns ? fromLeft.slice(at, at + mostSigns) : [...placed.keys()];
      const judged = judge(
        some.map((i) => alone[i]),
        some.map((i) => placed[i]),
        unit,
      );
      some.forEach((i, j) => {
        result[i] = judged[j];
      });
    }
    return result;
  };
}
/** What one sign hears from all: each has a question, a name and an answer, side by side, in parts for the heads. */
function answers(asked: Float32Array, size: number, from: number, near: Float32Array, firstHead: number): Float32Array {
  const count = asked.length / size / 3;
  const part = size / heads;
  const result = new Float32Array(size);
  const scores = new Float32Array(count);
  for (let head = 0; head < heads; head++) {
    const question = 3 * size * from + head * part;
    let most = -Infinity;
    for (let to = 0; to < count; to++) {
      const name = 3 * size * to + size + head * part;
      let sum = 0;
      for (let j = 0; j < part; j++) sum += asked[question + j] * asked[name + j];
      scores[to] = sum / Math.sqrt(part) + near[(to * near.length) / count + firstHead + head];
      most = Math.max(most, scores[to]);
    }
    let all = 0;
    for (let to = 0; to < count; to++) all += scores[to] = Math.exp(scores[to] - most);
    for (let to = 0; to < count; to++) {
      const share = scores[to] / all;
      // Most signs have nothing to say to most others.
      if (share < 1e-3) continue;
      const answer = 3 * size * to + 2 * size + head * part;
      for (let j = 0; j < part; j++) result[head * part + j] += share * asked[answer + j];
    }
  }
  return result;
}

function joined(rows: readonly Float32Array[]): Float32Array {
  const result = new Float32Array(rows.length * rows[0].length);
  rows.forEach((row, i) => {
    result.set(row, i * row.length);
  });
  return result;
}

function add(sum: Float32Array, more: Float32Array) {
  for (let i = 0; i < sum.length; i++) sum[i] += more[i];
}

/** Each row with the mean 0 and the size 1. */
function even(rows: Float32Array, size: number): Float32Array {
  const result = new Float32Array(rows.length);
  for (let row = 0; row < rows.length; row += size) {
    let [sum, squares] = [0, 0];
    for (let i = row; i < row + size; i++) sum += rows[i];
    const mean = sum / size;
    for (let i = row; i < row + size; i++) squares += (rows[i] - mean) ** 2;
    const scale = 1 / Math.sqrt(squares / size + 1e-5);
    for (let i = row; i < row + size; i++) result[i] = (rows[i] - mean) * scale;
  }
  return result;
}

/** A distance that matters less the larger it is. */
const soft = (value: number) => value / (1 + Math.abs(value));

/** What is known of a sign by itself: what it looks like, and `level` is the mean height of all. Some networks are told `more`. */
export function alone(
  { members, box }: Placed,
  chances: Float32Array,
  unit: number,
  level: number,
  more: readonly number[] = [],
): Float32Array {
  const result = new Float32Array(chances.length + 9 + more.length);
  // Chances from 1 in 10,000 to 1, as logarithms.
  for (let i = 0; i < chances.length; i++) if (chances[i] > 1e-4) result[i] = Math.log(chances[i]) / 9.21 + 1;
  result.set(
    [
      Math.log(width(box) / unit + 0.1) / 2,
      Math.log(height(box) / unit + 0.1) / 2,
      soft((middle(box) - level) / unit),
      soft((box.top - level) / unit),
      soft((box.bottom - level) / unit),
    ],
    chances.length,
  );
  result[chances.length + 4 + Math.min(members.length, 4)] = 1;
  result.set(more, chances.length + 9);
  return result;
}

function beside(sign: Placed, other: Placed, unit: number): Float32Array {
  const [a, b] = [sign.box, other.box];
  const result = new Float32Array(12);
  result[0] = soft((b.left + b.right - a.left - a.right) / 2 / unit);
  result[1] = soft((b.top + b.bottom - a.top - a.bottom) / 2 / unit);
  result[2] = soft((b.left - a.right) / unit);
  result[3] = soft((a.left - b.right) / unit);
  result[4] = soft((b.top - a.bottom) / unit);
  result[5] = soft((a.top - b.bottom) / unit);
  result[6] = soft((b.top - a.top) / unit);
  result[7] = soft((b.bottom - a.bottom) / unit);
  result[8] = Math.log((height(b) / unit + 0.1) / (height(a) / unit + 0.1)) / 2;
  result[9] = Math.log((width(b) / unit + 0.1) / (width(a) / unit + 0.1)) / 2;
  result[10] = sign.members.some((member) => other.members.includes(member)) ? 1 : 0;
  result[11] = sign === other ? 1 : 0;
  return result;
}
