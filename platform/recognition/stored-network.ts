import { type Layer, positive, probabilities } from './network-layers';
import { quickLayers, squaresAround } from './quick-layers';

export interface StoredLayer {
  /** One signed byte for each weight, in base64. */
  weights: string;
  /** For each output: what a byte of 1 is worth. */
  scale: number[];
  bias: number[];
}

/** Three layers that look at a picture ever more widely, then two that look at it whole. */
export type StoredNetwork = Record<'near' | 'wider' | 'far' | 'whole' | 'choice', StoredLayer>;

/** Makes a network of each table once: to unpack its weights takes longer than to use it. */
export function unpackedOnce<Table extends object, T>(unpack: (table: Table) => T): (table: Table) => T {
  const known = new WeakMap<Table, T>();
  return (table) => {
    const network = known.get(table) ?? unpack(table);
    known.set(table, network);
    return network;
  };
}

/** Returns a function from a square picture, its planes one behind the other, and some numbers beside it to the chance of each sign. */
export function signNetwork(table: StoredNetwork, side: number, planes: number) {
  const [near, wider, far, whole, choice] = quickLayers([
    layerOf(table.near, planes),
    layerOf(table.wider, table.near.bias.length),
    layerOf(table.far, table.wider.bias.length),
    layerOf(table.whole),
    layerOf(table.choice),
  ]);
  return (picture: Float32Array, beside: ArrayLike<number>): Float32Array => {
    const edges = positive(near(squaresAround(turned(picture, planes), planes, side, 4, 2)));
    const parts = strongest(wider(squaresAround(edges, table.near.bias.length, side / 2, 3, 1)), side / 2);
    const features = strongest(far(squaresAround(parts, table.wider.bias.length, side / 4, 3, 1)), side / 4);
    const joined = new Float32Array(features.length + beside.length);
    joined.set(turned(features, features.length / table.far.bias.length));
    joined.set(beside, features.length);
    return probabilities(choice(positive(whole(joined))));
  };
}

/** Brings weights into the order that a layer needs: the file has them output by output, and in each plane by plane. */
export function layerOf({ weights, scale, bias }: StoredLayer, planes = 1): Layer {
  const bytes = Int8Array.from(atob(weights), (character) => character.charCodeAt(0));
  const perOutput = bytes.length / bias.length;
  const points = perOutput / planes;
  const result = new Float32Array(bytes.length);
  for (let output = 0; output < bias.length; output++) {
    for (let i = 0; i < perOutput; i++) {
      const input = (i % points) * planes + Math.floor(i / points);
      result[input * bias.length + output] = bytes[output * perOutput + i] * scale[output];
    }
  }
  return { bias: Float32Array.from(bias), weights: result };
}

/** Swaps the rows and the columns of a table. */
function turned(table: Float32Array, rows: number): Float32Array {
  const columns = table.length / rows;
  const result = new Float32Array(table.length);
  for (let row = 0; row < rows; row++)
    for (let column = 0; column < columns; column++) result[column * rows + row] = table[row * columns + column];
  return result;
}

/** Keeps the strongest answer of each four points, if there is one. */
function strongest(points: Float32Array, size: number): Float32Array {
  const planes = points.length / size / size;
  const half = size / 2;
  const result = new Float32Array(points.length / 4);
  for (let at = 0; at < half * half; at++) {
    const from = (2 * Math.floor(at / half) * size + 2 * (at % half)) * planes;
    const below = from + size * planes;
    for (let plane = 0; plane < planes; plane++) {
      const [a, b] = [from + plane, below + plane];
      result[at * planes + plane] = Math.max(0, points[a], points[a + planes], points[b], points[b + planes]);
    }
  }
  return result;
}
