import type { AtomValue } from '../molecule/atom';
import { maxBonds } from '../molecule/elements';
import type { GraphVertex } from '../molecule/vertex';

/** Elements that take two bonds more at a time: the phosphorus of O=P(O)O has one hydrogen, that of O=P(O)(O)O none. */
const higherValence: Record<string, number | undefined> = { P: 5, S: 6 };

/** The hydrogens that an atom has without a word in the text. */
export function implicitHydrogens({ element, bondCount, isPartOfAromaticRing }: AtomValue): number {
  const usual = maxBonds[element];
  if (usual === undefined) return 0;
  // An aromatic atom gives one valence to the ring.
  const taken = bondCount + (isPartOfAromaticRing ? 1 : 0);
  let valence = usual;
  while (valence < bondCount && valence < (higherValence[element] ?? usual)) valence += 2;
  return Math.max(0, valence - taken);
}

/** The hydrogens that belong to an atom and aren't drawn as atoms themselves. */
export function hydrogensInLabel({ id, value }: GraphVertex, vertices: GraphVertex[]): number {
  if (!value.bracket) return implicitHydrogens(value);
  const count = value.bracket.hcount ?? 0;
  if (!value.isStereoCenter) return count;
  // The hydrogens of a stereocentre are the atoms that follow it.
  return vertices.slice(id + 1, id + 1 + count).filter((hydrogen) => !hydrogen.value.isDrawn).length;
}
