import { expect, test } from 'vitest';
import { closeRings } from '../rings/close-rings';
import { Parser } from '../smiles/parser';
import { MoleculeGraph } from './graph';
import { SpanningTree } from './spanning-tree';

function read(text: string): MoleculeGraph {
  const graph = new MoleculeGraph(Parser.parse(text));
  closeRings(graph);
  return graph;
}

/** Atoms with the orders of their bonds added up, then the bonds that the edges stand for. */
function write({ vertices, edges }: MoleculeGraph): string {
  const atoms = vertices.map(({ value }) => `${value.element}${value.isPartOfAromaticRing ? '~' : ''}${value.bondCount}`);
  return `${atoms.join(' ')} | ${edges.map(({ sourceId, bondType, targetId }) => `${sourceId}${bondType}${targetId}`).join(' ')}`;
}

test.each`
  text                 | graph                                                | about
  ${'CC(=O)O'}         | ${'C1 C4 O2 O1 | 0-1 1=2 1-3'}                       | ${'a branch has its own bond'}
  ${'c1ccoc1'}         | ${'C~2 C~2 C~2 O~2 C~2 | 0-1 1-2 2-3 3-4 0-4'}       | ${'lower case is aromatic'}
  ${'[se].[Se].[as]'}  | ${'Se~0 Se0 As~0 | 0.1 1.2'}                         | ${'so are the symbols of two letters'}
  ${'CC.O'}            | ${'C1 C1 O0 | 0-1 1.2'}                              | ${'a dot takes no hydrogen away'}
  ${'[C@@H](F)(Cl)Br'} | ${'C4 H1 F1 Cl1 Br1 | 0-1 0-2 0-3 0-4'}              | ${'hydrogens of a centre are atoms'}
  ${'N=1CC1'}          | ${'N3 C2 C3 | 0-1 1-2 0=2'}                          | ${'the symbol may stand at the first ring number'}
  ${'C1CC=1'}          | ${'C3 C2 C3 | 0-1 1-2 0=2'}                          | ${'or at the second'}
  ${'C1CC/1'}          | ${'C2 C2 C2 | 0-1 1-2 0\\2'}                         | ${'a slope at the second leads to the first'}
  ${'C1CC1C1CC1'}      | ${'C2 C2 C3 C3 C2 C2 | 0-1 1-2 2-3 3-4 4-5 3-5 0-2'} | ${'numbers are used again'}
  ${'C1.C1'}           | ${'C1 C1 | 0.1 0-1'}                                 | ${'a number bonds what a dot parts'}
  ${'C1CC'}            | ${'C1 C2 C1 | 0-1 1-2'}                              | ${'a number without a partner bonds nothing'}
  ${'C11C2C2'}         | ${'C1 C2 C1 | 0-1 1-2'}                              | ${'nor does one with itself, or where a bond is'}
`('$text: $about', ({ text, graph }) => {
  expect(write(read(text))).toBe(graph);
});

/** Which way round a centre goes is told by the order in which its neighbours stand in the text. */
test.each`
  text                        | center | neighbours
  ${'C[C@H](N)O'}             | ${1}   | ${[0, 2, 3, 4]}
  ${'[C@H]1(N)CO1'}           | ${0}   | ${[1, 4, 2, 3]}
  ${'C[C@]12CCC1CC2'}         | ${1}   | ${[0, 4, 6, 2]}
  ${'C[C@](N)1CO1'}           | ${1}   | ${[0, 2, 4, 3]}
  ${'[Na+].[C@](F)(Cl)(Br)I'} | ${1}   | ${[2, 3, 4, 5]}
`('$text keeps the order of the text', ({ text, center, neighbours }) => {
  expect(read(text).vertices[center].neighbours).toEqual(neighbours);
});

test('tells what lies on each side of a bond', () => {
  const graph = read('CC(CCO)C1CC1.[Na+]');
  const tree = new SpanningTree(graph);
  const side = (atom: number, from: number) => tree.getSubtree(atom, from).sort((a, b) => a - b);
  expect(side(2, 1)).toEqual([2, 3, 4]);
  expect(side(1, 2)).toEqual([0, 1, 5, 6, 7, 8]);
  for (const [atom, from] of [
    [2, 1],
    [1, 2],
  ])
    for (const { id } of graph.vertices) expect(tree.isInSubtree(id, atom, from)).toBe(side(atom, from).includes(id));
  expect([tree.getTreeDepth(2, 1), tree.getTreeDepth(1, 2), tree.getTreeDepth(0, 1), tree.getTreeDepth(1, 0)]).toEqual([3, 5, 1, 5]);
  expect(tree.getPath(4, 6)).toEqual([4, 3, 2, 1, 5, 6]);
});

test('visits every atom once, molecule by molecule', () => {
  const met: number[] = [];
  read('CC(C)C.C1CC1').traverseBF(0, ({ id }) => met.push(id));
  expect(met).toEqual([0, 1, 2, 3, 4, 5, 6]);
});
