import type { BondLine } from '../geometry/bond-line';
import type { MoleculeRing } from '../rings/ring';
import type { AtomLabel } from './label';

/** What a molecule is drawn on: markup or a canvas. Places are those of the layout. */
export interface DrawingSurface {
  drawLine(line: BondLine, dashed?: boolean): void;
  /** A solid wedge: its wide end comes out of the page. */
  drawWedge(line: BondLine): void;
  /** A hashed wedge: its wide end lies behind the page. */
  drawDashedWedge(line: BondLine): void;
  drawText(x: number, y: number, label: AtomLabel): void;
  drawPoint(x: number, y: number, element: string): void;
  drawBall(x: number, y: number, element: string): void;
  drawAromaticityRing(ring: MoleculeRing): void;
  drawDebugText(x: number, y: number, text: string): void;
  drawDebugPoint(x: number, y: number, text?: string): void;
}
