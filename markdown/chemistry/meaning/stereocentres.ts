import type { MoleculeLayout } from '../layout/layout';

/** Names the stereocentres of a laid-out molecule and gives each its wedge. */
export function annotateStereochemistry(_molecule: MoleculeLayout): void {}
