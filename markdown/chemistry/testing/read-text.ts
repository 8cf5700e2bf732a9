import type { SmilesNode } from '../smiles/tree';

// What a text says of its molecule, told from the text alone: nothing here knows the graph or the layout.

export interface TextAtom {
  element: string;
  isAromatic: boolean;
  hydrogens: number;
  charge: number;
  isotope: number;
  chirality: string | null;
  /** In the order of the text; -1 is a lone pair. */
  neighbours: number[];
}

export interface TextBond {
  /** The atom that stands first. */
  a: number;
  b: number;
  order: number;
  /** Where b lies seen from a: above (1), below (-1) or not said (0). */
  slant: -1 | 0 | 1;
}

const orders: Record<string, number> = { '=': 2, '#': 3, $: 4 };
const slants: Record<string, -1 | 1> = { '/': 1, '\\': -1 };
const valences: Record<string, number[]> = {
  ...{ B: [3], C: [4], N: [3, 5], O: [2], P: [3, 5], S: [2, 4, 6], F: [1], Cl: [1], Br: [1], I: [1] },
};

export function readText(tree: SmilesNode): { atoms: TextAtom[]; bonds: TextBond[] } {
  const atoms: TextAtom[] = [];
  const bonds: TextBond[] = [];
  const open = new Map<number, { atom: number; place: number; symbol: string }>();
  const addBond = (a: number, b: number, symbol: string) => bonds.push({ a, b, order: orders[symbol] ?? 1, slant: slants[symbol] ?? 0 });

  const walk = (node: SmilesNode, parent: number, symbol: string): void => {
    const bracket = typeof node.atom === 'string' ? null : node.atom;
    const written = bracket?.element ?? String(node.atom);
    const id = atoms.length;
    const atom: TextAtom = {
      element: written[0].toUpperCase() + written.slice(1),
      isAromatic: written[0] !== written[0].toUpperCase(),
      hydrogens: bracket ? (bracket.hcount ?? 0) : -1,
      charge: bracket?.charge ?? 0,
      isotope: bracket?.isotope ?? 0,
      chirality: bracket?.chirality ?? null,
      neighbours: [],
    };
    atoms.push(atom);
    if (parent >= 0 && symbol !== '.') {
      atom.neighbours.push(parent);
      atoms[parent].neighbours.push(id);
      addBond(parent, id, symbol);
    }
    // The hydrogens of a stereocentre are drawn, so they have numbers of their own.
    for (let i = 0; atom.chirality && i < atom.hydrogens; i++) {
      addBond(id, atoms.length, '-');
      atom.neighbours.push(atoms.length);
      atoms.push({ ...atom, element: 'H', isAromatic: false, hydrogens: 0, charge: 0, isotope: 0, chirality: null, neighbours: [id] });
    }
    if (atom.chirality) atom.hydrogens = 0;
    for (const ringbond of node.ringbonds) {
      const start = open.get(ringbond.id);
      if (!start) {
        open.set(ringbond.id, { atom: id, place: atom.neighbours.push(-2) - 1, symbol: ringbond.bond });
        continue;
      }
      open.delete(ringbond.id);
      atoms[start.atom].neighbours[start.place] = id;
      atom.neighbours.push(start.atom);
      if (start.symbol !== '-' || ringbond.bond === '-') addBond(start.atom, id, start.symbol);
      else addBond(id, start.atom, ringbond.bond);
    }
    for (const branch of node.branches) walk(branch, id, branch.branchBond ?? '-');
    if (node.next) walk(node.next, id, node.bond);
  };
  walk(tree, -1, '.');

  atoms.forEach((atom, id) => {
    atom.neighbours = atom.neighbours.filter((neighbour) => neighbour !== -2);
    if (atom.chirality && atom.neighbours.length === 3) atom.neighbours.splice(atom.neighbours[0] < id ? 1 : 0, 0, -1);
    if (atom.hydrogens >= 0) return;
    const own = bonds.filter(({ a, b }) => a === id || b === id);
    const sum = own.reduce((total, { order }) => total + order, 0);
    // An aromatic atom lends one valence to its ring, if it has one left.
    const usual = valences[atom.element] ?? [0];
    const free = (usual.find((valence) => valence >= sum) ?? sum) - sum;
    atom.hydrogens = atom.isAromatic ? Math.max(0, free - 1) : free;
  });
  return { atoms, bonds };
}
