import { DisjointSets } from '../molecule/disjoint-sets';
import { MoleculeRing } from './ring';

/** Joins groups that share more than a side, or an atom with a third one. False when there are none. */
function joinBridged(rings: MoleculeRing[], groups: DisjointSets): boolean {
  const groupsAt = new Map<number, Set<number>>();
  for (const { id, members } of rings)
    for (const atom of members) groupsAt.set(atom, (groupsAt.get(atom) ?? new Set()).add(groups.find(id)));
  const shared = new Map<string, number>();
  let joined = false;
  for (const [first, ...others] of groupsAt.values()) {
    const pair = [first, ...others].sort().join();
    shared.set(pair, (shared.get(pair) ?? 0) + 1);
    if (others.length > 1 || (others.length === 1 && (shared.get(pair) ?? 0) > 2))
      for (const other of others) joined = groups.join(first, other) || joined;
  }
  return joined;
}

/** One ring for a whole system. Atoms of its rim come first: one of them is where the drawing begins. */
function merge(rings: MoleculeRing[]): MoleculeRing {
  const counts = new Map<number, number>();
  for (const atom of rings.flatMap(({ members }) => members)) counts.set(atom, (counts.get(atom) ?? 0) + 1);
  const atoms = [...counts.keys()];
  const isRim = (atom: number) => counts.get(atom) === 1;
  const ring = new MoleculeRing([...atoms.filter(isRim), ...atoms.filter((atom) => !isRim(atom))]);
  ring.rings = rings;
  ring.isBridged = true;
  return ring;
}

/**
 * The rings as they are placed. Not all rings of a bridged system can be regular polygons, so each such system counts as one
 * ring, which is placed as a whole. The given rings must have their places in the list as ids.
 */
export function mergeBridgedRings(rings: MoleculeRing[]): MoleculeRing[] {
  const groups = new DisjointSets(rings.length);
  while (joinBridged(rings, groups));
  const systems = new Map<number, MoleculeRing[]>();
  for (const ring of rings) systems.set(groups.find(ring.id), [...(systems.get(groups.find(ring.id)) ?? []), ring]);
  return [...systems.values()].map((system) => (system.length > 1 ? merge(system) : system[0]));
}
