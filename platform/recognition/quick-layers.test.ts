import { expect, test } from 'vitest';
import type { Layer } from './network-layers';
import { quickLayers, squaresAround } from './quick-layers';
import { randomFrom } from './strokes/train/hand';

const random = randomFrom(3);
const numbers = (count: number) => Float32Array.from({ length: count }, () => random() - 0.5);
const layer = (inputs: number, outputs: number) => ({ bias: numbers(outputs), weights: numbers(inputs * outputs) });
const near = (values: readonly number[]) => values.map((value) => expect.closeTo(value, 4));

/** One sum after the other. */
const slowly = ({ bias, weights }: Layer, inputs: ArrayLike<number>) =>
  [...bias].map((start, output) => Array.from(inputs).reduce((sum, input, i) => sum + input * weights[i * bias.length + output], start));

test('rows of numbers go through a layer as each does alone', () => {
  const layers = [layer(7, 5), layer(5, 40)];
  const quick = quickLayers(layers);
  layers.forEach((layer, i) => {
    const inputs = layer.weights.length / layer.bias.length;
    const rows = numbers(30 * inputs);
    const each = Array.from({ length: 30 }, (_, row) => slowly(layer, rows.subarray(row * inputs, (row + 1) * inputs)));
    expect([...quick[i](rows)]).toEqual(near(each.flat()));
  });
});

test.each([
  { side: 3, step: 1, before: 1 },
  { side: 4, step: 2, before: 1 },
] as const)('the points around each one, $side by $side, go through a layer as a picture does', ({ side, step, before }) => {
  const [planes, size] = [2, 6];
  const looking = layer(side * side * planes, 4);
  const points = numbers(size * size * planes);
  const [quick] = quickLayers([looking]);
  const pointAt = (x: number, y: number, plane: number) =>
    x < 0 || y < 0 || x >= size || y >= size ? 0 : points[(y * size + x) * planes + plane];
  const each = Array.from({ length: (size / step) ** 2 }, (_, at) => {
    const [left, top] = [(at % (size / step)) * step - before, Math.floor(at / (size / step)) * step - before];
    const square = Array.from({ length: side * side * planes }, (_, i) => {
      const point = Math.floor(i / planes);
      return pointAt(left + (point % side), top + Math.floor(point / side), i % planes);
    });
    return slowly(looking, square);
  });
  expect([...quick(squaresAround(points, planes, size, side, step))]).toEqual(near(each.flat()));
});
