/**
 * Writes formulas for `context.py`: what each group of near strokes looks like, where it lies, and what it is.
 * context-samples.ts NUMBER SEED < formulas.txt | look.py …      (LaTeX, a formula on each line)
 */
import { readFileSync, writeSync } from 'node:fs';
import { around } from '../../../formulas/geometry';
import { meanings } from '../context';
import { candidates, usualHeight } from '../grouping';
import { boxOf, drawnOut, type Stroke, smooth } from '../ink';
import { starts } from '../language';
import { inputs, picture } from '../picture';
import { handwrittenSigns } from './expressions';
import { anyHand, calmer, looser, one, randomFrom } from './hand';
import { phrase } from './phrases';
import { anyStyle } from './writers';

const most = { strokes: 40, groups: 110 };
/** Beside its picture, each group has its box, up to four strokes, its meaning and its place. */
const numbers = 10;

const [count, seed] = process.argv.slice(2).map(Number);
const random = randomFrom(seed);
const formulas = readFileSync(0, 'utf8').trim().split('\n');

/** As the canvas sends it: in whole pixels, some write small. */
function onPaper(strokes: Stroke[]): Stroke[] {
  const size = Math.exp(random() * 1.6 - 1.1);
  const step = random() < 0.6 ? 1 : 1e-3;
  const rounded = (values: number[]) => values.map((value) => Math.round((value * size) / step) * step);
  return strokes.map(({ x, y }) => smooth(drawnOut({ x: rounded(x), y: rounded(y) })));
}

/** Somebody writes a formula; nobody does if no style has one of its signs. */
function anyFormula() {
  const latex = random() < 0.8 ? one(formulas, random) : phrase(random);
  const byPerson = random() < 0.8;
  const hand = looser(anyHand(random), random);
  try {
    return handwrittenSigns(latex, anyStyle(random, byPerson), byPerson ? calmer(hand) : hand, random);
  } catch {
    return undefined;
  }
}

/** Waits while the program behind the pipe is busy. */
function print(bytes: Uint8Array) {
  for (let at = 0; at < bytes.length; ) {
    try {
      at += writeSync(1, bytes, at);
    } catch (error) {
      if ((error as NodeJS.ErrnoException).code !== 'EAGAIN') throw error;
    }
  }
}

for (let done = 0; done < count; ) {
  const drawn = anyFormula();
  if (!drawn || drawn.strokes.length > most.strokes) continue;
  const strokes = onPaper(drawn.strokes);
  const boxes = strokes.map(boxOf);
  const unit = usualHeight(boxes);
  const groups = candidates(strokes, boxes, unit);
  if (groups.length > most.groups) continue;
  const parts = new Map([...drawn.words, ...drawn.signs].map((part) => [String(part.strokes), part]));
  const placeOf = (stroke: number) => drawn.signs.find((sign) => sign.strokes.includes(stroke))?.place ?? 'start';
  const size = 4 * numbers + inputs;
  const record = new DataView(new ArrayBuffer(4 + size * groups.length));
  record.setFloat32(0, groups.length, true);
  groups.forEach((members, i) => {
    const start = 4 + i * size;
    const box = around(members.map((member) => boxes[member]));
    const meaning = meanings.indexOf(parts.get(String(members))?.tex ?? '');
    [
      ...[box.left, box.top, box.right, box.bottom].map((value) => value / unit),
      ...[0, 1, 2, 3].map((at) => members[at] ?? -1),
      // Behind all meanings: no sign.
      meaning < 0 ? meanings.length : meaning,
      starts.indexOf(placeOf(members[0])),
    ].forEach((value, at) => {
      record.setFloat32(start + 4 * at, value, true);
    });
    picture(members.map((member) => strokes[member])).forEach((value, at) => {
      record.setUint8(start + 4 * numbers + at, Math.round(value * 255));
    });
  });
  print(new Uint8Array(record.buffer));
  done++;
}
