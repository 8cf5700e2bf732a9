import { around, type Box, centre, gapX, gapY, height, sharedHeight, width } from '../../../formulas/geometry';
import { type Blob, joined } from './blobs';
import type { Ink } from './ink';

/** Ink that may be a sign: the pieces that it consists of, by their numbers. */
export interface Candidate {
  pieces: number[];
  blob: Blob;
}

/** `\cdots` are three signs, `÷` and `≡` are one. */
const mostPieces = 4;
/** Formulas have two or three candidates for each piece. Rough paper would have any number. */
const mostOfPiece = 8;

const isFlat = (box: Box) => width(box) > 2.2 * height(box);
const sharedWidth = (a: Box, b: Box) => Math.min(a.right, b.right) - Math.max(a.left, b.left);

/** Whether two pieces lie so near that they may belong to one sign: above each other, in each other, or broken apart. */
function mayBelong(a: Box, b: Box, letter: number): boolean {
  const whole = around([a, b]);
  const [across, down] = [gapX(a, b), gapY(a, b)];
  // The line of a root may begin a little behind its stroke.
  const [first, second] = a.left < b.left ? [a, b] : [b, a];
  if (isFlat(second) && height(first) > 0.8 * letter && Math.abs(second.top - first.top) < 0.2 * letter && Math.abs(across) < 0.2 * letter)
    return true;
  // Where most letters are indices, the lines of a "=" are longer than any of them.
  const longer = Math.max(width(a), width(b));
  if (isFlat(a) && isFlat(b) && Math.abs(width(a) - width(b)) < 0.25 * longer && Math.abs(centre(a) - centre(b)) < 0.15 * longer)
    return down < 0.4 * longer;
  const isTall = height(whole) > 2.4 * letter;
  // The two lines of a norm.
  if ([a, b].every((box) => height(box) > 4 * width(box)) && height(a) > 0.8 * letter && Math.abs(height(a) - height(b)) < 0.15 * height(a))
    return Math.abs(centre(a) - centre(b)) < 0.6 * letter && Math.abs(a.top - b.top) < 0.15 * height(a);
  if (isTall || width(whole) > 2.4 * letter) return false;
  if (sharedWidth(a, b) > 0.3 * Math.min(width(a), width(b)) || across < -0.05 * letter) return down < 0.6 * letter;
  // Thin strokes break, and what was cut apart may be one sign.
  return across < 0.07 * letter && width(whole) < 1.7 * letter && (sharedHeight(a, b) > 0.2 || down < 0.1 * letter);
}

/** All pieces that may be signs, alone and together. */
export function candidates(ink: Ink, pieces: readonly Blob[], letter: number): Candidate[] {
  const near = pieces.map((a, i) => pieces.flatMap((b, j) => (i !== j && mayBelong(a, b, letter) ? [j] : [])));
  const result: Candidate[] = pieces.map((blob, i) => ({ pieces: [i], blob }));
  const seen = new Set<string>();
  for (const { pieces: group } of result) {
    if (group.length === mostPieces || result.length > mostOfPiece * pieces.length) break;
    for (const next of new Set(group.flatMap((member) => near[member]))) {
      if (group.includes(next)) continue;
      const larger = [...group, next].sort((a, b) => a - b);
      const key = larger.join();
      if (seen.has(key)) continue;
      seen.add(key);
      const blobs = larger.map((member) => pieces[member]);
      const box = around(blobs);
      if (larger.length > 2 && (height(box) > 2.4 * letter || width(box) > 2.4 * letter)) continue;
      result.push({ pieces: larger, blob: joined(ink, blobs) });
    }
  }
  return result;
}
