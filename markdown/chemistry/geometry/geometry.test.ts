import { expect, test } from 'vitest';
import { BondLine } from './bond-line';
import { Motion } from './motion';
import { apothemFromSideLength, centralAngle, meanAngle, parityOfPermutation, polyCircumradius, toRad } from './polygon';
import { PlaneVector } from './vector';

const v = (x: number, y: number) => new PlaneVector(x, y);
const show = ({ x, y }: PlaneVector) => [x, y].map((part) => Math.round(part * 1000) / 1000 + 0).join(' ');

test('vectors tell directions and sides, with the y axis pointing down', () => {
  expect(PlaneVector.normals(v(0, 0), v(2, 0)).map(show)).toEqual(['0 2', '0 -2']);
  expect(PlaneVector.units(v(0, 0), v(2, 0)).map(show)).toEqual(['0 1', '0 -1']);
  expect(PlaneVector.angle(v(0, 1), v(1, 0))).toBeCloseTo(Math.PI / 2);
  expect(PlaneVector.threePointangle(v(0, 0), v(1, 0), v(2, 0))).toBe(0);
  expect(v(1, 1).sameSideAs(v(0, 0), v(1, 0), v(5, 2))).toBe(true);
  expect(v(1, 1).sameSideAs(v(0, 0), v(1, 0), v(5, -2))).toBe(false);
  expect([v(1, 0).clockwise(v(0, 1)), v(0, 1).clockwise(v(1, 0)), v(1, 1).clockwise(v(2, 2))]).toEqual([1, -1, 0]);
});

test('a point turns away from another, backwards when both ways are equally good', () => {
  const quarter = Math.PI / 2;
  expect(show(v(1, 0).rotateAwayFrom(v(0, 5), v(0, 0), quarter))).toBe('0 -1');
  expect(show(v(1, 0).rotateAwayFrom(v(0, -5), v(0, 0), quarter))).toBe('0 1');
  expect(show(v(1, 0).rotateAwayFrom(v(5, 0), v(0, 0), quarter))).toBe('0 -1');
});

test('a line is shortened at the end that lies where it is told', () => {
  const line = () => new BondLine(v(0, 0), v(10, 0), 'N', 'O', true, false);
  expect([line().shorten(4).from, line().shorten(4).to].map(show)).toEqual(['2 0', '8 0']);
  expect([line().shortenRight(1).to, line().shortenLeft(1).from].map(show)).toEqual(['9 0', '1 0']);
  expect([line().getRightElement(), line().getLeftChiral(), line().clone().getLeftChiral()]).toEqual(['O', true, false]);
  expect(show(new BondLine(v(0, 3), v(0, 0)).getRightVector())).toBe('0 3');
});

test('polygons and permutations', () => {
  expect(polyCircumradius(15, 6)).toBeCloseTo(15);
  expect(apothemFromSideLength(15, 6)).toBeCloseTo(15 * Math.cos(Math.PI / 6));
  expect(centralAngle(6)).toBeCloseTo(Math.PI / 3);
  expect(meanAngle([toRad(170), toRad(-170)])).toBeCloseTo(Math.PI);
  expect(
    [
      [0, 1, 2],
      [1, 0, 2],
      [1, 2, 0],
    ].map(parityOfPermutation),
  ).toEqual([1, -1, 1]);
});

test('motions follow one another and can be undone', () => {
  const motion = Motion.rotation(1, v(3, 4))
    .followedBy(Motion.reflection(v(1, 0), v(2, 5)))
    .followedBy(Motion.translation(v(7, 8)));
  const [x, y] = [motion.x(-2, 6), motion.y(-2, 6)];
  expect(show(v(motion.inverse().x(x, y), motion.inverse().y(x, y)))).toBe('-2 6');
  const turnOver = Motion.reflection(v(0, 1), v(1, 1));
  expect([turnOver.x(5, 0), turnOver.y(5, 0)].map(Math.round)).toEqual([5, 2]);
});
