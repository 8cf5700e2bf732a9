import { expect, test } from 'vitest';
import { withoutCorners } from './round-corners';

const box = (left: number, right: number, top: number, bottom: number) => ({ left, right, top, bottom });

test.each`
  sign                         | stays    | place
  ${'the corner of a frame'}   | ${false} | ${box(0, 10, 0, 10)}
  ${'a circle above the line'} | ${true}  | ${box(-5, 5, 0, 10)}
  ${'the tip of an arrow'}     | ${true}  | ${box(-1, 1, 46, 50)}
`('$sign is a piece of a drawing: $stays', ({ stays, place }) => {
  const line = { ...box(0.3, 0.3, 9.7, 50), askew: false };
  expect(withoutCorners([place], [line])).toEqual(stays ? [place] : []);
});
