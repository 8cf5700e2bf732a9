import { height as heightOf, width as widthOf } from '../../../formulas/geometry';
import { type Blob, blobOf } from './blobs';
import { written } from './ink';
import { isRule, type Reader } from './reader';

/** Letters that touch are cut where the ink is thin, in the way in which all pieces are best known. */
export function cutTouching(reader: Reader, blob: Blob, letter: number): Blob[] {
  const [width, height] = [widthOf(blob), heightOf(blob)];
  const whole = reader.best(blob);
  if (whole > 0.45 || width < 0.8 * Math.max(height, 0.6 * letter) || height < 0.3 * letter || height > 3.2 * letter) return [blob];
  const { ink } = reader;
  const columns = new Float32Array(width);
  for (const point of blob.points) if (ink.depth[point] >= written) columns[(point % ink.width) - blob.left]++;
  const thin = [...columns.keys()]
    .filter((x) => x > 0.12 * letter && x < width - 0.12 * letter && columns[x] <= 0.5 * letter)
    .sort((a, b) => columns[a] - columns[b]);
  const cuts: number[] = [];
  for (const x of thin) if (cuts.length < 9 && cuts.every((cut) => Math.abs(cut - x) > 0.08 * letter)) cuts.push(x);
  const edges = [0, ...cuts.sort((a, b) => a - b), width];
  const ways: { cost: number; pieces: Blob[] }[] = [{ cost: 0, pieces: [] }];
  for (let end = 1; end < edges.length; end++) {
    for (let start = 0; start < end; start++) {
      const before = ways[start];
      if (!before || edges[end] - edges[start] > 1.9 * letter) continue;
      const piece = blobOf(
        ink,
        blob.points.filter((point) => {
          const x = (point % ink.width) - blob.left;
          return x >= edges[start] && x < edges[end];
        }),
      );
      if (piece.size < 6) continue;
      const cost = before.cost - Math.log(reader.best(piece) + 0.001) + 0.7;
      if (!ways[end] || cost < ways[end].cost) ways[end] = { cost, pieces: [...before.pieces, piece] };
    }
  }
  const best = ways[edges.length - 1];
  if (!best || best.cost >= -Math.log(whole + 0.001) + 0.7) return [blob];
  if (!isRootWithLine(reader, best.pieces)) return best.pieces;
  reader.name(blob, '\\sqrt');
  return [blob];
}

/** A root is thinnest where its line begins, and the line looks like a minus. */
function isRootWithLine(reader: Reader, [root, ...line]: readonly Blob[]): boolean {
  const isTop = (piece: Blob) => isRule(piece) && piece.bottom < root.top + 0.2 * heightOf(root);
  return line.length > 0 && line.every(isTop) && reader.likely(root, '\\sqrt') > 0.25;
}
