import { type Canvas, createCanvas, loadImage, Path2D } from '@napi-rs/canvas';
import type { TypesetFormula } from '../../../formulas/typeset';
import { photographed, scanned } from '../measure/pictures';
import type { SetSign } from './named-outlines';

type Random = () => number;

/** Draws an outline where its formula has it. `weight` is how much thicker than in the font, in thousandths of its size. */
function draw(pen: ReturnType<Canvas['getContext']>, outline: TypesetFormula['paths'][number], weight = 0) {
  const { d, place, within } = outline;
  pen.save();
  if (within) {
    pen.transform(...within.place);
    pen.clip(new Path2D(within.d));
    const [a, , , D, e, f] = within.place;
    pen.transform(1 / a, 0, 0, 1 / D, -e / a, -f / D);
  }
  pen.transform(...place);
  const shape = new Path2D(d);
  pen.fill(shape);
  if (weight) {
    pen.lineWidth = weight / Math.abs(place[0]);
    pen.stroke(shape);
  }
  pen.restore();
}

const greyOf = (value: number) => `rgb(${value},${value},${value})`;

/** A formula as programs show it: in any size from 9 to 60 points to the em, somewhere between the points of the screen, thin or thick. */
function shown({ box, paths }: TypesetFormula, random: Random): Canvas {
  const em = Math.exp(Math.log(10) + Math.log(5.5) * random());
  const scale = em / 1000;
  const margin = random() < 0.3 ? 3 : 0.6 * em;
  const stretch = random() < 0.2 ? 0.95 + 0.1 * random() : 1;
  const canvas = createCanvas(Math.ceil(box.width * scale * stretch + 2 * margin), Math.ceil(box.height * scale + 2 * margin));
  const pen = canvas.getContext('2d');
  const ink = greyOf(random() < 0.7 ? 0 : Math.floor(110 * random()));
  const paper = greyOf(random() < 0.8 ? 255 : 255 - Math.floor(40 * random()));
  const dark = random() < 0.05;
  pen.fillStyle = dark ? ink : paper;
  pen.fillRect(0, 0, canvas.width, canvas.height);
  pen.fillStyle = pen.strokeStyle = dark ? paper : ink;
  pen.translate(margin + random() - 0.5, margin + random() - 0.5);
  pen.scale(scale * stretch, scale);
  pen.translate(-box.x, -box.y);
  const weight = random() < 0.5 ? 0 : 30 * random();
  for (const outline of paths) draw(pen, outline, weight);
  return canvas;
}

/** Saved in another size, as word processors and pages do with pictures. */
function resized(picture: Canvas, random: Random): Canvas {
  const scale = 0.5 + 1.2 * random();
  const canvas = createCanvas(Math.ceil(picture.width * scale), Math.ceil(picture.height * scale));
  const pen = canvas.getContext('2d');
  pen.imageSmoothingQuality = random() < 0.5 ? 'high' : 'low';
  pen.drawImage(picture, 0, 0, canvas.width, canvas.height);
  return canvas;
}

/** In black and white only, as old pages and papers have them. */
function inTwoColours(picture: Canvas, random: Random): Canvas {
  const pen = picture.getContext('2d');
  const pixels = pen.getImageData(0, 0, picture.width, picture.height);
  const values = Array.from({ length: pixels.data.length / 4 }, (_, i) => pixels.data[4 * i]);
  const [darkest, lightest] = [values.reduce((a, b) => Math.min(a, b)), values.reduce((a, b) => Math.max(a, b))];
  const least = darkest + (lightest - darkest) * (0.35 + 0.55 * random());
  values.forEach((value, i) => {
    pixels.data.fill(value < least ? 0 : 255, 4 * i, 4 * i + 3);
  });
  pen.putImageData(pixels, 0, 0);
  return picture;
}

/** A formula as it comes out of screens, files, scanners and cameras. */
export async function seen(formula: TypesetFormula, random: Random) {
  const sharp = shown(formula, random);
  const way = random();
  if (way < 0.4) return sharp;
  if (way < 0.6) return random() < 0.8 ? inTwoColours(sharp, random) : resized(inTwoColours(sharp, random), random);
  if (way < 0.72) return resized(sharp, random);
  if (way < 0.84) return loadImage(sharp.toBuffer('image/jpeg', 40 + Math.floor(55 * random())));
  if (way < 0.92) return scanned(sharp, random);
  return photographed(sharp, random);
}

/**
 * Which sign each point shows: its number in the list, counted from 1, or 0 for paper. `width` and `height` are those of the picture in
 * which the ink of the formula fills `frame`.
 */
export function signMap(
  signs: readonly SetSign[],
  frame: { left: number; top: number; scaleX: number; scaleY: number },
  width: number,
  height: number,
) {
  const map = new Uint16Array(width * height);
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext('2d');
  for (const [i, sign] of signs.entries()) {
    const left = Math.max(0, Math.floor(frame.left + sign.left * frame.scaleX) - 1);
    const top = Math.max(0, Math.floor(frame.top + sign.top * frame.scaleY) - 1);
    const right = Math.min(width, Math.ceil(frame.left + sign.right * frame.scaleX) + 1);
    const bottom = Math.min(height, Math.ceil(frame.top + sign.bottom * frame.scaleY) + 1);
    if (right <= left || bottom <= top) continue;
    pen.setTransform(1, 0, 0, 1, 0, 0);
    pen.clearRect(left, top, right - left, bottom - top);
    pen.setTransform(frame.scaleX, 0, 0, frame.scaleY, frame.left, frame.top);
    for (const outline of sign.outlines) draw(pen, outline);
    const { data } = pen.getImageData(left, top, right - left, bottom - top);
    for (let at = 0; at < data.length / 4; at++)
      if (data[4 * at + 3] > 100) map[(top + Math.floor(at / (right - left))) * width + left + (at % (right - left))] = i + 1;
  }
  return grown(map, width);
}

/** Soft edges lie around a sign, and photos move it a little. */
function grown(map: Uint16Array, width: number): Uint16Array {
  let result = map;
  for (let round = 0; round < 4; round++) {
    const from = result;
    result = Uint16Array.from(from);
    for (let i = width; i < from.length - width; i++)
      if (!from[i]) result[i] = from[i - 1] || from[i + 1] || from[i - width] || from[i + width];
  }
  return result;
}
