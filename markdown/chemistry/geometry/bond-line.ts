import { PlaneVector } from './vector';

interface End {
  vector: PlaneVector;
  element: string | null;
  chiral: boolean;
}

/** The line that draws one bond. Its ends are told apart by where they lie, since colours run from left to right. */
export class BondLine {
  constructor(
    public from = new PlaneVector(),
    public to = new PlaneVector(),
    public elementFrom: string | null = null,
    public elementTo: string | null = null,
    public chiralFrom = false,
    public chiralTo = false,
  ) {}

  /** The chirality stays behind: a copy is a second line beside the bond, not its wedge. */
  clone(): BondLine {
    return new BondLine(this.from.clone(), this.to.clone(), this.elementFrom, this.elementTo);
  }

  getLength(): number {
    return this.from.distance(this.to);
  }

  /** The direction from the left end to the right one. */
  getAngle(): number {
    return PlaneVector.subtract(this.getRightVector(), this.getLeftVector()).angle();
  }

  getRightVector = () => this.right().vector;
  getLeftVector = () => this.left().vector;
  getRightElement = () => this.right().element;
  getLeftElement = () => this.left().element;
  getRightChiral = () => this.right().chiral;
  getLeftChiral = () => this.left().chiral;

  shortenRight(length: number): this {
    return this.moveEnd(this.getRightVector(), this.getLeftVector(), length);
  }

  shortenLeft(length: number): this {
    return this.moveEnd(this.getLeftVector(), this.getRightVector(), length);
  }

  /** Takes half of the length off each end. */
  shorten(length: number): this {
    const direction = PlaneVector.subtract(this.to, this.from).normalize();
    this.from.add(PlaneVector.multiplyScalar(direction, length / 2));
    this.to.subtract(direction.multiplyScalar(length / 2));
    return this;
  }

  private moveEnd(end: PlaneVector, other: PlaneVector, length: number): this {
    end.add(PlaneVector.subtract(other, end).normalize().multiplyScalar(length));
    return this;
  }

  private isToRight = () => this.from.x < this.to.x;
  private start = (): End => ({ vector: this.from, element: this.elementFrom, chiral: this.chiralFrom });
  private end = (): End => ({ vector: this.to, element: this.elementTo, chiral: this.chiralTo });
  private right = () => (this.isToRight() ? this.end() : this.start());
  private left = () => (this.isToRight() ? this.start() : this.end());
}
