/** Bond orders by symbol. */
const bonds: Record<string, number | undefined> = { '.': 1, '-': 1, '/': 1, '\\': 1, ':': 1, '=': 2, '#': 3, $: 4 };

/** A bond, or the dot that keeps two molecules apart: that one only tells the layout which of their atoms stand side by side. */
export class BondEdge {
  id = -1;
  bondType = '-';
  isPartOfAromaticRing = false;
  /** A double bond whose two lines lie on both sides of the axis. */
  center = false;
  /** "up" is a solid wedge, "down" a hashed one. */
  wedge: '' | 'up' | 'down' = '';
  /** The atom at the narrow end of the wedge. */
  wedgeFrom: number | null = null;

  // Marks of the rules that choose the second lines of aromatic rings.
  isPartOfRing = false;
  rings: number[] = [];
  neighbours: number[] = [];
  isHaveLine = false;
  isNotHaveLine = false;
  isChecked = false;
  isBeforeHaveLine = false;
  isBeforeNotHaveLine = false;
  isAtomVertex = false;
  isAtomSlat = false;
  isBottomSlat = false;

  /** The source is the atom that stands first in the text, so "/" means that the target lies above it. */
  constructor(
    readonly sourceId: number,
    readonly targetId: number,
    public weight = 1,
  ) {}

  setBondType(symbol: string): this {
    this.bondType = symbol;
    this.weight = bonds[symbol] ?? 1;
    return this;
  }
}
