import { atomicNumbers } from '../molecule/elements';
import type { MoleculeGraph } from '../molecule/graph';
import { implicitHydrogens } from './hydrogens';

/** The molecular formula: carbon, hydrogen, then the other elements by name. */
export function getMolecularFormula({ vertices }: MoleculeGraph): string {
  const counts = new Map<string, number>([
    ['C', 0],
    ['H', 0],
  ]);
  const add = (element: string, count: number) => counts.set(element, (counts.get(element) ?? 0) + count);
  for (const { value } of vertices) {
    add(value.element, 1);
    // The hydrogens of a stereocentre are atoms of the graph.
    if (!value.isStereoCenter) add('H', value.bracket ? (value.bracket.hcount ?? 0) : implicitHydrogens(value));
  }
  const others = Object.keys(atomicNumbers)
    .filter((element) => element !== 'C' && element !== 'H')
    .sort();
  return ['C', 'H', ...others]
    .map((element) => [element, counts.get(element) ?? 0] as const)
    .filter(([, count]) => count > 0)
    .map(([element, count]) => (count > 1 ? `${element}${count}` : element))
    .join('');
}
