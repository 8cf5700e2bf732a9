import { height, width } from '../../../formulas/geometry';
import { type Blob, blobOf, findBlobs, joined } from './blobs';
import { type Ink, written } from './ink';

/** The longest stretch of ink in a row, from its first to behind its last point. */
function longestRun(row: Uint8Array): [number, number] {
  let longest: [number, number] = [0, 0];
  for (let x = 0, start = 0; x <= row.length; x++) {
    if (row[x]) continue;
    if (x - start > longest[1] - longest[0]) longest = [start, x];
    start = x + 1;
  }
  return longest;
}

/** In small print an exponent touches the line of its root, and a letter or a minus the bar of its fraction. `isSign` knows a sign by its shape. */
export function cutFromLine(ink: Ink, blob: Blob, letter: number, isSign: (piece: Blob) => boolean): Blob[] {
  if (width(blob) < 1.2 * letter || height(blob) < 0.35 * letter) return [blob];
  const rows = Array.from({ length: height(blob) }, () => new Uint8Array(width(blob)));
  for (const point of blob.points) {
    const [x, y] = [point % ink.width, Math.floor(point / ink.width)];
    if (ink.depth[point] >= written) rows[y - blob.top][x - blob.left] = 1;
  }
  const runs = rows.map(longestRun);
  const lengths = runs.map(([start, end]) => end - start);
  const longest = Math.max(...lengths);
  const [first, last] = [lengths.findIndex((length) => length > 0.8 * longest), lengths.findLastIndex((length) => length > 0.8 * longest)];
  if (longest < 0.5 * width(blob) || longest < letter || last - first > 0.25 * letter) return [blob];
  // One more on each side, which the soft edge of the line has darkened.
  const isInLine = (point: number) => Math.abs(Math.floor(point / ink.width) - blob.top - (first + last) / 2) <= (last - first) / 2 + 1;
  const depth = new Float32Array(ink.depth.length);
  for (const point of blob.points) if (!isInLine(point)) depth[point] = ink.depth[point];
  const lineStart = blob.left + runs[lengths.indexOf(longest)][0];
  const pieces = findBlobs({ ...ink, depth });
  // What begins before the line is the stroke of a root.
  const below = pieces.filter((piece) => piece.left > lineStart && Math.max(height(piece), width(piece)) > 0.25 * letter);
  const hanging = below.filter(isSign);
  // Only of a long line is it sure that it isn't part of a letter, as in an "m", when half of what hangs from it is unknown.
  if (!hanging.length || (hanging.length < below.length && width(blob) < 2.5 * letter)) return [blob];
  const line = joined(ink, [blobOf(ink, blob.points.filter(isInLine)), ...pieces.filter((piece) => !hanging.includes(piece))]);
  return isSign(line) ? [line, ...hanging] : [blob];
}

/**
 * Cuts ink that is no sign as a whole where it is thin, which is where letters touch. What belongs together is found again among the pieces.
 */
export function cutApart(ink: Ink, blob: Blob, letter: number): Blob[] {
  const [across, down] = [width(blob), height(blob)];
  if (across < 0.5 * letter || down < 0.3 * letter || down > 3.2 * letter) return [blob];
  const columns = new Float32Array(across);
  for (const point of blob.points) if (ink.depth[point] >= written) columns[(point % ink.width) - blob.left]++;
  const thin = [...columns.keys()]
    .filter((x) => x > 0.15 * letter && x < across - 0.15 * letter && columns[x] <= 0.45 * letter)
    .sort((a, b) => columns[a] - columns[b]);
  const most = Math.min(4, Math.ceil((1.6 * across) / letter));
  const cuts: number[] = [];
  for (const x of thin) if (cuts.length < most && cuts.every((cut) => Math.abs(cut - x) > 0.2 * letter)) cuts.push(x);
  const edges = [0, ...cuts.sort((a, b) => a - b), across];
  const parts = edges.slice(1).map((end, i) => {
    const isBetween = (point: number) => (point % ink.width) - blob.left >= edges[i] && (point % ink.width) - blob.left < end;
    return blobOf(ink, blob.points.filter(isBetween));
  });
  return parts.filter(({ size }) => size > 0);
}
