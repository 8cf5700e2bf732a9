import { around, type Box } from '../../../formulas/geometry';

export type Matrix = [number, number, number, number, number, number];
export const identity: Matrix = [1, 0, 0, 1, 0, 0];

export const times = (m: Matrix, n: ArrayLike<number>): Matrix => {
  const [a, b, c, d, e, f] = n as unknown as Matrix;
  return [
    m[0] * a + m[2] * b,
    m[1] * a + m[3] * b,
    m[0] * c + m[2] * d,
    m[1] * c + m[3] * d,
    m[0] * e + m[2] * f + m[4],
    m[1] * e + m[3] * f + m[5],
  ];
};

export const pointUnder = (m: Matrix, [x, y]: readonly [number, number]): [number, number] => [
  m[0] * x + m[2] * y + m[4],
  m[1] * x + m[3] * y + m[5],
];

export const boxAround = (points: readonly (readonly [number, number])[]): Box =>
  around(points.map(([x, y]) => ({ left: x, right: x, top: y, bottom: y })));

/** Two corners of a box that face each other: x, y, x, y. */
export type Corners = ArrayLike<number> & Iterable<number>;

export const boxUnder = (m: Matrix, [x0, y0, x1, y1]: Corners): Box =>
  boxAround([x0, x1].flatMap((x) => [y0, y1].map((y) => pointUnder(m, [x, y]))));
