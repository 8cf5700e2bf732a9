import { expect, test } from 'vitest';
import { convolution, dense } from './network-layers';
import { quickLayers, squaresAround } from './quick-layers';
import { randomFrom } from './strokes/train/hand';

const random = randomFrom(3);
const numbers = (count: number) => Float32Array.from({ length: count }, () => random() - 0.5);
const layer = (inputs: number, outputs: number) => ({ bias: numbers(outputs), weights: numbers(inputs * outputs) });
const near = (values: Float32Array) => [...values].map((value) => expect.closeTo(value, 4));

test('rows of numbers go through a layer as each does alone', () => {
  const layers = [layer(7, 5), layer(5, 40)];
  const quick = quickLayers(layers);
  layers.forEach((layer, i) => {
    const inputs = layer.weights.length / layer.bias.length;
    const rows = numbers(30 * inputs);
    const each = Array.from({ length: 30 }, (_, row) => [...dense(layer)(rows.subarray(row * inputs, (row + 1) * inputs))]);
    expect([...quick[i](rows)]).toEqual(near(Float32Array.from(each.flat())));
  });
});

test.each([
  { side: 3, step: 1 },
  { side: 4, step: 2 },
] as const)('the points around each one, $side by $side, go through a layer as a picture does', ({ side, step }) => {
  const [planes, size] = [2, 6];
  const looking = layer(side * side * planes, 4);
  const points = numbers(size * size * planes);
  const [quick] = quickLayers([looking]);
  expect([...quick(squaresAround(points, planes, size, side, step))]).toEqual(near(convolution(looking, planes, size, step)(points)));
});
