import type { MoleculeLayout } from '../layout/layout';
import { checkAllEdgesRings } from './aromatic/decisions';
import { putEdgesLForRings } from './aromatic/heteroatoms';
import { pairLeftovers } from './aromatic/leftovers';
import { putEdgesForRings } from './aromatic/ring-walks';

export { hasSecondLine } from './aromatic/leftovers';

/** Chooses which bonds of aromatic rings are drawn double, with the double bonds where a chemist expects them. */
export function chooseAromaticLines(molecule: MoleculeLayout): void {
  putEdgesForRings(molecule);
  putEdgesLForRings(molecule);
  checkAllEdgesRings(molecule);
  pairLeftovers(molecule);
}
