import { height, width } from '../../../formulas/geometry';
import { type Blob, blobOf, findBlobs, joined } from './blobs';
import { written } from './ink';
import { isRule, type Reader } from './reader';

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

/** In small print an exponent touches the line of its root, and a letter the bar of its fraction. */
export function cutFromLine(reader: Reader, blob: Blob, letter: number): Blob[] {
  const { ink } = reader;
  if (width(blob) < 1.2 * letter || height(blob) < 0.5 * letter) return [blob];
  const rows = Array.from({ length: height(blob) }, () => new Uint8Array(width(blob)));
  for (const point of blob.points) {
    const [x, y] = [point % ink.width, Math.floor(point / ink.width)];
    if (ink.depth[point] >= written) rows[y - blob.top][x - blob.left] = 1;
  }
  const runs = rows.map(longestRun);
  const lengths = runs.map(([start, end]) => end - start);
  const longest = Math.max(...lengths);
  const [first, last] = [lengths.findIndex((length) => length > 0.8 * longest), lengths.findLastIndex((length) => length > 0.8 * longest)];
  if (longest < 0.5 * width(blob) || last - first > 0.25 * letter) return [blob];

  // One more on each side, which the soft edge of the line has darkened.
  const isInLine = (point: number) => Math.abs(Math.floor(point / ink.width) - blob.top - (first + last) / 2) <= (last - first) / 2 + 1;
  const depth = new Float32Array(ink.depth.length);
  for (const point of blob.points) if (!isInLine(point)) depth[point] = ink.depth[point];
  const lineStart = blob.left + runs[lengths.indexOf(longest)][0];
  const pieces = findBlobs({ ...ink, depth });
  // What begins before the line is the stroke of a root.
  const hanging = pieces.filter((piece) => piece.left > lineStart && height(piece) > 0.25 * letter);
  if (!hanging.length || hanging.some((piece) => reader.best(piece) < 0.5)) return [blob];
  const line = joined(ink, [blobOf(ink, blob.points.filter(isInLine)), ...pieces.filter((piece) => !hanging.includes(piece))]);
  return isRule(line) || reader.likely(line, '\\sqrt') > 0.5 ? [line, ...hanging] : [blob];
}
