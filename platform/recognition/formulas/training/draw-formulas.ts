// Draws formulas as people paste them, and writes what may be a sign in them, for `look.py` and `context.py`.
// node … training/draw-formulas.ts <number> <seed> < formulas.txt
import { readFileSync, writeSync } from 'node:fs';
import { around, height, width } from '../../../formulas/geometry';
import { typesetFormula } from '../../../formulas/typeset';
import { type Blob, letterHeightOf } from '../signs/blobs';
import { candidates } from '../signs/candidates';
import { type CleanPicture, cleanPicture } from '../signs/clean';
import { cutApart, cutFromLine } from '../signs/cut-apart';
import { patchOf, patchSide } from '../signs/patch';
import { strokeOf } from '../signs/stroke';
import { fonts } from './fonts';
import { outlineNames, type SetSign } from './named-outlines';
import { randomFrom } from './random';
import { seen, signMap } from './seen';
import { setByLatex } from './set-by-latex';
import { signsToLearn } from './sign-list';
import { phrase } from './varied';

const [count, seed] = process.argv.slice(2).map(Number);
const random = randomFrom(seed);
const formulas = readFileSync(0, 'utf8').trim().split('\n');
const ofFont = 250;
const numberOf = new Map(signsToLearn.map(({ tex }, i) => [tex, i]));
/** Behind the signs: the bar of a fraction, which looks like a minus, and ink that is no sign. */
const [bar, none] = [signsToLearn.length, signsToLearn.length + 1];
/** A formula of twenty lines would only fill the memory. */
const most = { pieces: 110, candidates: 420 };

/** Beside its picture in half bytes: the box, up to four pieces, the sign, the font's size and baseline, and the thickness of its strokes. */
const numbers = 12;
const recordSize = patchSide ** 2 / 2 + 4 * numbers;

/** How many points of each sign a piece has. */
function countsIn(blob: Pick<Blob, 'points'>, map: Uint16Array): Map<number, number> {
  const counts = new Map<number, number>();
  for (const point of blob.points) counts.set(map[point], (counts.get(map[point]) ?? 0) + 1);
  return counts;
}

function write({ ink, blobs }: CleanPicture, signs: SetSign[]) {
  const [shown, set] = [around(blobs), around(signs)];
  const frame = { scaleX: width(shown) / width(set), scaleY: height(shown) / height(set) };
  if (Math.abs(Math.log(frame.scaleX / frame.scaleY)) > 0.12) return;
  const map = signMap(
    signs,
    { ...frame, left: shown.left - set.left * frame.scaleX, top: shown.top - set.top * frame.scaleY },
    ink.width,
    ink.height,
  );
  const letter = letterHeightOf(blobs);
  const sizes = countsIn({ points: Int32Array.from(map.keys()) }, map);
  /** The signs that a piece of ink shows most of. */
  const signsIn = (blob: Pick<Blob, 'points'>) =>
    [...countsIn(blob, map)].flatMap(([sign, points]) => (sign && points > 6 && points > 0.4 * (sizes.get(sign) as number) ? [sign] : []));
  const isSign = (blob: Blob) => signsIn(blob).length === 1;
  const pieces = blobs
    .flatMap((blob) => (isSign(blob) ? [blob] : cutFromLine(ink, blob, letter, isSign)))
    .flatMap((blob) => (signsIn(blob).length > 1 || random() < 0.06 ? cutApart(ink, blob, letter) : [blob]));
  if (pieces.length > most.pieces) return;
  const counts = pieces.map((piece) => countsIn(piece, map));
  const whole = new Map<number, number>();
  for (const one of counts) for (const [sign, points] of one) whole.set(sign, (whole.get(sign) ?? 0) + points);
  const groups = candidates(ink, pieces, letter);
  if (groups.length > most.candidates) return;
  const found = new Set<number>();
  const bytes = new Uint8Array(4 + groups.length * recordSize);
  const view = new DataView(bytes.buffer);
  view.setUint32(0, groups.length, true);
  groups.forEach(({ pieces: members, blob }, i) => {
    const start = 4 + i * recordSize;
    const patch = patchOf(ink, blob);
    for (let at = 0; at < patch.length; at += 2)
      bytes[start + at / 2] = Math.min(15, Math.round(15 * patch[at])) * 16 + Math.min(15, Math.round(15 * patch[at + 1]));
    const all = members.reduce((sum, member) => sum + pieces[member].points.length, 0);
    const inSign = (sign: number) => members.reduce((sum, member) => sum + (counts[member].get(sign) ?? 0), 0);
    const number = [...new Set(members.flatMap((member) => [...counts[member].keys()]))].find(
      (sign) => sign && inSign(sign) > 0.82 * all && inSign(sign) > 0.85 * (whole.get(sign) as number),
    );
    // An exponent that touches the line of a root is hardly seen in it.
    const isAlone = number === undefined || signsIn(blob).every((other) => other === number);
    const sign = number === undefined || !isAlone ? undefined : signs[number - 1];
    if (sign) for (const member of members) found.add(member);
    const label = !sign ? none : sign.rule ? bar : (numberOf.get(sign.tex) as number);
    const unit = 1 / letter;
    const size = sign ? sign.em * frame.scaleY * unit : 0;
    const baseline = sign ? (shown.top + (sign.baseline - set.top) * frame.scaleY) * unit : 0;
    const box = [blob.left, blob.top, blob.right, blob.bottom].map((side) => side * unit);
    const values = [...box, ...[0, 1, 2, 3].map((at) => members[at] ?? -1), label, size, baseline, strokeOf(ink, blob) * unit];
    values.forEach((value, at) => {
      view.setFloat32(start + patchSide ** 2 / 2 + 4 * at, value, true);
    });
  });
  // What broke or moved in most places would teach nothing but noise.
  if (found.size < 0.65 * pieces.length) return;
  for (let at = 0; at < bytes.length; ) at += writeSync(1, bytes, at);
}

/** A font for each share of it. */
const drawn = fonts.flatMap((font) => Array.from({ length: Math.round(2 * font.share) }, () => font));
const known = new Map<
  string | undefined,
  { set: (formulas: string[]) => ReturnType<typeof setByLatex>; name: ReturnType<typeof outlineNames> }
>();
for (let written = 0; written < count; written += ofFont) {
  const { preamble } = drawn[Math.floor(random() * drawn.length)];
  let setter = known.get(preamble);
  if (!setter) {
    const set = (some: string[]) => (preamble ? setByLatex(preamble, some) : some.map((formula) => typesetFormula(formula)));
    setter = { set, name: outlineNames(set, preamble ? 1 : 1000) };
    known.set(preamble, setter);
  }
  const set = setter.set(Array.from({ length: ofFont }, () => phrase(formulas, random)));
  for (const formula of set) {
    const signs = formula?.paths.length ? setter.name(formula) : undefined;
    if (!formula || !signs || signs.length < 2 || signs.length > 90 || formula.box.width > 90_000) continue;
    // Canvases are given back only between two turns of the event loop.
    await new Promise((resolve) => setImmediate(resolve));
    const cleaned = cleanPicture(await seen(formula, random));
    const looked = random() < 0.5 ? (cleaned?.darker ?? cleaned) : cleaned;
    if (looked) write(looked, signs);
  }
}
