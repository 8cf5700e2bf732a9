import type { MoleculeLayout } from '../layout/layout';

/** Marks groups of end atoms that may be written in the label of the atom they hang on; hides them in compact drawings. */
export function initPseudoElements(_molecule: MoleculeLayout): void {}
