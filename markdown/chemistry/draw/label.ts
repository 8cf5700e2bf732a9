import type { PseudoElement } from '../molecule/atom';
import type { TextDirection } from '../molecule/vertex';

/** What stands at an atom. */
export interface AtomLabel {
  element: string;
  /** Not a number for an element whose hydrogens aren't known. */
  hydrogens: number;
  direction: TextDirection;
  isTerminal: boolean;
  charge: number;
  isotope: number;
  pseudoElements: Record<string, PseudoElement>;
  /** All four neighbours are drawn around it. */
  isQuaternary: boolean;
}

/**
 * Whether the hydrogens stand with their charge on a line of their own, above or below the symbol. A lone hydrogen or charge is
 * written there as a letter like others.
 */
export const hasTwoLines = ({ direction, isTerminal, hydrogens, charge, isotope }: AtomLabel): boolean =>
  (direction === 'up' || direction === 'down') && !isTerminal && !isotope && (hydrogens > 1 || (hydrogens > 0 && !!charge));

/** A nitro group reads NO2: its charges cancel out. */
export function withNitroGroup(label: AtomLabel): AtomLabel {
  const { element, charge, pseudoElements } = label;
  if (charge !== 1 || element !== 'N' || !pseudoElements['0O'] || !pseudoElements['0O-1']) return label;
  const oxygens: PseudoElement = { element: 'O', count: 2, hydrogenCount: 0, previousElement: 'C', charge: '' };
  return { ...label, charge: 0, pseudoElements: { '0O': oxygens } };
}
