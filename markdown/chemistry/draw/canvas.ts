import type { BondLine } from '../geometry/bond-line';
import { apothemFromSideLength } from '../geometry/polygon';
import { PlaneVector } from '../geometry/vector';
import type { GraphVertex } from '../molecule/vertex';
import type { DrawerOptions } from '../options';
import type { MoleculeRing } from '../rings/ring';
import { CanvasLabel } from './canvas-label';
import type { ElementColorTheme } from './colours';
import { drawingBox } from './drawing-box';
import { type AtomLabel, withNitroGroup } from './label';
import type { DrawingSurface } from './surface';
import { wedgeCorners, wedgeDashes } from './wedge';

/** Draws on a canvas element of a page. */
export class DrawingCanvas implements DrawingSurface {
  readonly ctx: CanvasRenderingContext2D;
  drawingWidth = 0;
  drawingHeight = 0;
  private offsetX = 0;
  private offsetY = 0;

  constructor(
    readonly canvas: HTMLCanvasElement,
    private readonly themeManager: ElementColorTheme,
    private readonly opts: DrawerOptions,
  ) {
    this.ctx = canvas.getContext('2d') as CanvasRenderingContext2D;
    this.updateSize(opts.width, opts.height);
  }

  /** Gives the canvas as many pixels as the screen has in its place. */
  updateSize(width: number, height: number): void {
    const ratio = globalThis.devicePixelRatio || 1;
    this.canvas.width = width * ratio;
    this.canvas.height = height * ratio;
    if (ratio === 1) return;
    this.canvas.style.width = `${width}px`;
    this.canvas.style.height = `${height}px`;
    this.ctx.setTransform(ratio, 0, 0, ratio, 0, 0);
  }

  /** Fits the drawing into the canvas, in its middle. */
  scale(atoms: GraphVertex[]): void {
    const { left, top, width, height } = drawingBox(atoms, this.opts.padding);
    this.drawingWidth = width;
    this.drawingHeight = height;
    const { offsetWidth, offsetHeight } = this.canvas;
    const scale = Math.min(offsetWidth / width, offsetHeight / height);
    this.ctx.scale(scale, scale);
    this.offsetX = (offsetWidth / scale - width) / 2 - left;
    this.offsetY = (offsetHeight / scale - height) / 2 - top;
  }

  reset(): void {
    this.ctx.setTransform(1, 0, 0, 1, 0, 0);
  }

  clear(): void {
    this.ctx.clearRect(0, 0, this.canvas.offsetWidth, this.canvas.offsetHeight);
  }

  drawLine(line: BondLine, dashed = false, opacity = 1): void {
    const { bondThickness } = this.opts;
    this.paint((ctx) => {
      ctx.lineCap = 'round';
      if (!dashed) {
        // A gap in the lines below shows which one runs on top.
        ctx.globalCompositeOperation = 'destination-out';
        ctx.strokeStyle = this.themeManager.getColor('BACKGROUND');
        ctx.lineWidth = bondThickness + 1.2;
        this.strokeLine(line.clone().shorten(4));
        ctx.globalCompositeOperation = 'source-over';
      }
      if (opacity < 1) ctx.globalAlpha = opacity;
      if (dashed) ctx.setLineDash([1, 1.5]);
      ctx.lineWidth = dashed ? bondThickness / 1.5 : bondThickness;
      const [left, right] = [this.place(line.getLeftVector()), this.place(line.getRightVector())];
      ctx.strokeStyle = this.colorsOf(line, ctx.createLinearGradient(left.x, left.y, right.x, right.y));
      this.strokeLine(line);
    });
  }

  drawWedge(line: BondLine): void {
    const corners = wedgeCorners(line, this.opts.bondThickness).map((corner) => this.place(corner));
    if (corners.some(({ x, y }) => Number.isNaN(x + y))) return;
    this.paint((ctx) => {
      const { x, y } = this.place(line.getRightVector());
      ctx.fillStyle = this.colorsOf(line, ctx.createRadialGradient(x, y, this.opts.bondLength, x, y, 0));
      ctx.beginPath();
      for (const corner of corners) ctx.lineTo(corner.x, corner.y);
      ctx.fill();
    });
  }

  drawDashedWedge(line: BondLine): void {
    this.paint((ctx) => {
      ctx.lineCap = 'round';
      ctx.lineWidth = this.opts.bondThickness;
      for (const { at, from, to } of wedgeDashes(line, this.opts.bondThickness)) {
        ctx.strokeStyle = this.themeManager.getColor(at > 0.5 ? line.getRightElement() : 'C');
        this.strokeBetween(from, to);
      }
    });
  }

  drawText(x: number, y: number, label: AtomLabel): void {
    this.paint((ctx) => new CanvasLabel(ctx, this.themeManager, this.opts, this.place({ x, y })).draw(withNitroGroup(label)));
  }

  /** A disc, or a circle; in debug mode red, with a text at its center. */
  drawCircle(x: number, y: number, radius: number, color: string, filled = true, debug = false, text = ''): void {
    this.paint((ctx) => {
      const center = this.place({ x, y });
      ctx.lineWidth = 1.5;
      ctx.beginPath();
      ctx.arc(center.x, center.y, radius, 0, 2 * Math.PI);
      ctx.fillStyle = ctx.strokeStyle = debug ? '#f00' : color;
      if (filled) ctx.fill();
      else ctx.stroke();
    });
    if (debug) this.drawDebugText(x, y, text);
  }

  drawPoint(x: number, y: number, element: string): void {
    this.paint((ctx) => {
      ctx.globalCompositeOperation = 'destination-out';
      this.drawCircle(x, y, 1.5, '#000');
    });
    this.drawCircle(x, y, 0.75, this.themeManager.getColor(element));
  }

  drawBall(x: number, y: number, element: string): void {
    this.drawCircle(x, y, this.opts.bondLength / 4.5, this.themeManager.getColor(element));
  }

  drawAromaticityRing({ center, members }: MoleculeRing): void {
    const { bondLength, bondSpacing, bondThickness } = this.opts;
    this.paint((ctx) => {
      const { x, y } = this.place(center);
      ctx.strokeStyle = this.themeManager.getColor('C');
      ctx.lineWidth = bondThickness;
      ctx.beginPath();
      ctx.arc(x, y, apothemFromSideLength(bondLength, members.length) - bondSpacing, 0, 2 * Math.PI);
      ctx.stroke();
    });
  }

  drawDebugText(x: number, y: number, text: string): void {
    this.paint((ctx) => {
      const place = this.place({ x, y });
      ctx.font = '5px Droid Sans, sans-serif';
      ctx.textAlign = 'start';
      ctx.textBaseline = 'top';
      ctx.fillStyle = '#ff0000';
      ctx.fillText(text, place.x, place.y);
    });
  }

  drawDebugPoint(x: number, y: number, text = ''): void {
    this.drawCircle(x, y, 2, '#f00', true, true, text);
  }

  /** Whatever a drawing step sets on the context ends with it. */
  private paint(draw: (ctx: CanvasRenderingContext2D) => void): void {
    this.ctx.save();
    draw(this.ctx);
    this.ctx.restore();
  }

  private place({ x, y }: { x: number; y: number }): PlaneVector {
    return new PlaneVector(x + this.offsetX, y + this.offsetY);
  }

  private strokeLine(line: BondLine): void {
    this.strokeBetween(line.getLeftVector(), line.getRightVector());
  }

  private strokeBetween(from: PlaneVector, to: PlaneVector): void {
    const [start, end] = [this.place(from), this.place(to)];
    this.ctx.beginPath();
    this.ctx.moveTo(start.x, start.y);
    this.ctx.lineTo(end.x, end.y);
    this.ctx.stroke();
  }

  private colorsOf(line: BondLine, gradient: CanvasGradient): CanvasGradient {
    gradient.addColorStop(0.4, this.themeManager.getColor(line.getLeftElement()));
    gradient.addColorStop(0.6, this.themeManager.getColor(line.getRightElement()));
    return gradient;
  }
}
