import type { MoleculeGraph } from './graph';

/** Hides hydrogen atoms that say nothing beyond what the atom beside them has anyway. */
export function hideHydrogens({ vertices }: MoleculeGraph): void {
  for (const { value, neighbours } of vertices) {
    const carrier = vertices[neighbours[0]]?.value;
    if (value.element !== 'H' || !carrier || carrier.element === 'H' || neighbours.length > 1) continue;
    if (value.bracket?.isotope || value.bracket?.charge) continue;
    carrier.hasHydrogen = true;
    // Where two rings meet, the hydrogen tells how they do.
    value.isDrawn = carrier.isStereoCenter && carrier.rings.length > 1;
  }
}
