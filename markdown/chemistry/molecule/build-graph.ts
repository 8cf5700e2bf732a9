import type { SmilesNode } from '../smiles/tree';
import { AtomValue } from './atom';
import { BondEdge } from './bond';
import type { MoleculeGraph } from './graph';
import { GraphVertex } from './vertex';

interface Step {
  node: SmilesNode;
  parent: GraphVertex | null;
  bond: string;
}

/** Adds an atom behind its parent in the text. */
function addAtom(graph: MoleculeGraph, value: AtomValue, parent: GraphVertex | null, bond: string): GraphVertex {
  const vertex = new GraphVertex(value);
  graph.addVertex(vertex);
  if (!parent) return vertex;
  graph.addEdge(new BondEdge(parent.id, vertex.id).setBondType(bond));
  if (bond === '.') return vertex;
  vertex.parentVertexId = parent.id;
  vertex.neighbours.push(parent.id);
  vertex.value.addNeighbouringElement(parent.value.element);
  parent.neighbours.push(vertex.id);
  parent.value.addNeighbouringElement(vertex.value.element);
  return vertex;
}

function atomOf(node: SmilesNode): AtomValue {
  const { atom } = node;
  const value = new AtomValue(typeof atom === 'string' ? atom : atom.element, node.bond);
  value.bracket = typeof atom === 'string' ? null : atom;
  value.branchBond = node.branchBond ?? null;
  value.ringbonds = node.ringbonds;
  value.isStereoCenter = !!value.bracket?.chirality;
  return value;
}

/** Atoms get their numbers in the order of the text. Ring numbers are no bonds yet: see `closeRings`. */
export function buildGraph(graph: MoleculeGraph, tree: SmilesNode): void {
  // An own stack: a chain of thousands of atoms would be too deep for recursion.
  const steps: Step[] = [{ node: tree, parent: null, bond: '-' }];
  for (let step = steps.pop(); step; step = steps.pop()) {
    const { node, parent, bond } = step;
    const vertex = addAtom(graph, atomOf(node), parent, bond);
    const { bracket, isStereoCenter } = vertex.value;
    // The hydrogens of a stereocentre take part in its order, so they are atoms of their own.
    for (let count = isStereoCenter ? (bracket?.hcount ?? 0) : 0; count > 0; count--) addAtom(graph, new AtomValue('H'), vertex, '-');
    if (isStereoCenter) vertex.ringbondPlace = vertex.neighbours.length + (node.branchesBeforeRingbonds ?? 0);
    if (node.next) steps.push({ node: node.next, parent: vertex, bond: node.bond });
    for (const branch of node.branches.toReversed()) steps.push({ node: branch, parent: vertex, bond: branch.branchBond ?? '-' });
  }
}
