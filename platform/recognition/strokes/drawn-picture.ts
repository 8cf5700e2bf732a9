import { createCanvas } from '@napi-rs/canvas';
import { around, height, width } from '../../formulas/geometry';
import { type Picture, pictureOf } from '../picture';
import { boxOf, type Stroke } from './ink';

const lineWidth = 6;
const margin = 2 * lineWidth;
const longestSide = 4000;

/** The drawing as it was made, black on white, cut to its ink. */
export function drawnPicture(strokes: readonly Stroke[]): Promise<Picture> {
  const box = around(strokes.map(boxOf));
  const scale = Math.min(1, longestSide / (Math.max(width(box), height(box)) + 2 * margin));
  const sideOf = (length: number) => Math.ceil((length + 2 * margin) * scale);
  const canvas = createCanvas(sideOf(width(box)), sideOf(height(box)));
  const pen = canvas.getContext('2d');
  pen.fillStyle = 'white';
  pen.fillRect(0, 0, canvas.width, canvas.height);
  pen.scale(scale, scale);
  pen.translate(margin - box.left, margin - box.top);
  pen.lineWidth = lineWidth;
  pen.lineCap = pen.lineJoin = 'round';
  for (const { x, y } of strokes) {
    pen.beginPath();
    pen.moveTo(x[0], y[0]);
    // A tap leaves a dot.
    if (x.length === 1) pen.lineTo(x[0], y[0] + 0.01);
    for (let i = 1; i < x.length; i++) pen.lineTo(x[i], y[i]);
    pen.stroke();
  }
  return pictureOf(canvas);
}
