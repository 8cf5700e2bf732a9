import type { DrawingTool } from './drawing';
import type { Point } from './strokes';

/** Pixels of the bitmap for each pixel of the page: lines are sharp on dense screens, too. */
const DENSITY = 2;
const LINE_WIDTH = 6;
/** Makes the line of a dot long enough to be drawn. */
const DOT = 0.01;
/** Below it nobody could write on. */
const SMALLEST_SCALE = 0.2;

/** The bitmap under the strokes. It forgets everything when its size changes. */
export class Paper {
  private context: CanvasRenderingContext2D | null = null;
  private ink = 'black';
  /** Pixels of the page for each of the drawing. Less than one where the window has become too small for it: phones are turned. */
  scale = 1;

  /** As large as the window, whatever part of it the dialog leaves: what was drawn keeps its place when that changes. */
  prepare(canvas: HTMLCanvasElement, ink: string, drawn: { maxX: number; maxY: number }): void {
    const { clientWidth, clientHeight } = document.documentElement;
    const room = (length: number, end: number) => length / Math.max(length, end + LINE_WIDTH);
    const fitting = Math.min(room(clientWidth, drawn.maxX), room(clientHeight - canvas.getBoundingClientRect().top, drawn.maxY));
    this.scale = Math.max(SMALLEST_SCALE, fitting);
    canvas.width = DENSITY * clientWidth;
    canvas.height = DENSITY * clientHeight;
    Object.assign(canvas.style, { width: `${clientWidth}px`, height: `${clientHeight}px` });
    this.ink = ink;
    this.context = canvas.getContext('2d');
    this.context?.scale(DENSITY * this.scale, DENSITY * this.scale);
    if (this.context) Object.assign(this.context, { lineCap: 'round', lineJoin: 'round', lineWidth: LINE_WIDTH });
  }
  /** Its distance from the window's upper edge. */
  get top(): number {
    return this.context?.canvas.getBoundingClientRect().top ?? 0;
  }

  /** The next piece of a stroke. Only this piece: a long stroke must not grow slower. The trace of the eraser goes with the next redraw. */
  drawLine(from: Point, to: Point, tool: DrawingTool): void {
    this.stroke([from, to], tool === 'eraser' ? 'red' : this.ink);
  }
  redraw(strokes: readonly (readonly Point[])[]): void {
    const { context } = this;
    context?.clearRect(0, 0, context.canvas.width / this.scale, context.canvas.height / this.scale);
    for (const points of strokes) this.stroke(points, this.ink);
  }
  private stroke([first, ...others]: readonly Point[], color: string): void {
    const { context } = this;
    if (!context || !first) return;
    context.strokeStyle = color;
    context.beginPath();
    context.moveTo(first.x, first.y);
    context.lineTo(first.x, first.y + DOT);
    for (const { x, y } of others) context.lineTo(x, y);
    context.stroke();
  }
}
