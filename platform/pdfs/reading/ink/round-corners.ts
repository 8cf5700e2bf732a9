import type { Box } from '../../../formulas/geometry';
import type { DrawnLine } from './drawn-lines';

const isNear = (a: number, b: number) => Math.abs(a - b) < 1;

/** Does an upright line begin or end where this sign does, and at its edge? */
const goesOnIn = (sign: Box, { left, right, top, bottom }: Box) =>
  isNear(left, right) && (isNear(left, sign.left) || isNear(left, sign.right)) && (isNear(top, sign.bottom) || isNear(bottom, sign.top));

/** LaTeX prints the round corners of frames as signs. With them, the text in a frame would pass for that of a drawing. */
export const withoutCorners = (signs: readonly Box[], lines: readonly DrawnLine[]): Box[] =>
  signs.filter((sign) => !lines.some((line) => goesOnIn(sign, line)));
