import { around, type Box, height, width } from '../../../formulas/geometry';
import { boxAround, type Matrix, pointUnder } from './matrix';
import { CLOSE, MOVE, type Point, partsOfPath } from './paths';

/** What a pen drew without being lifted. */
export interface DrawnLine extends Box {
  /** Goes askew or round for a good part of its way. The edges of frames and tables don't, even with round corners. */
  askew: boolean;
}

const LEAST_SLOPE = 0.08;
const LEAST_ASKEW = 0.35;
/** Letters have more corners than the tip of an arrow. */
const MOST_CORNERS_OF_TIP = 6;

class Stroke {
  private box = around([]);
  private way = 0;
  private askew = 0;
  corners = 0;

  constructor(private from: Point) {}

  goOn(points: readonly Point[]): void {
    const part = boxAround([this.from, ...points]);
    const [wide, high] = [width(part), height(part)];
    const way = Math.hypot(wide, high);
    this.way += way;
    if (Math.min(wide, high) > LEAST_SLOPE * Math.max(wide, high)) this.askew += way;
    this.box = around([this.box, part]);
    this.corners++;
    this.from = points.at(-1) as Point;
  }

  get line(): DrawnLine {
    return { ...this.box, askew: this.askew > LEAST_ASKEW * this.way };
  }
}

/** The lines of a path, as they stand on the page. With `onlyTips` those that could be letters are left out. */
export function drawnLines(path: ArrayLike<number> | null | undefined, matrix: Matrix, onlyTips = false): DrawnLine[] {
  const strokes: Stroke[] = [];
  let first: Point = [0, 0];
  for (const { command, points } of partsOfPath(path ?? [])) {
    const onPage = points.map((point) => pointUnder(matrix, point));
    if (command === MOVE) {
      first = onPage[0];
      strokes.push(new Stroke(first));
    } else strokes.at(-1)?.goOn(command === CLOSE ? [first] : onPage);
  }
  return strokes.filter(({ corners }) => corners > 0 && (!onlyTips || corners <= MOST_CORNERS_OF_TIP)).map(({ line }) => line);
}
