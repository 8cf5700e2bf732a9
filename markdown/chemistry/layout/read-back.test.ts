import { expect, test } from 'vitest';
import { Parser } from '../smiles/parser';
import { faultsInDrawing } from '../testing/compare';
import { MoleculeLayout } from './layout';

/** The same numbers for the same seed, so that a failure can be seen again. */
function randomNumbers(seed: number): (below: number) => number {
  let state = seed + 1;
  return (below) => {
    state = Math.imul(state ^ (state >>> 15), state | 1);
    state ^= state + Math.imul(state ^ (state >>> 7), state | 61);
    return ((state ^ (state >>> 14)) >>> 0) % below;
  };
}

/** A chain of atoms with branches, rings, centres and marked double bonds. */
function randomMolecule(seed: number, size: number): string {
  const random = randomNumbers(seed);
  const pick = <T>(list: T[]) => list[random(list.length)];
  let rings = 9;
  const branch = (depth: number) => (depth > 2 ? 'C' : chain(1 + random(4), depth + 1));
  const close = (first: string, others: string) => {
    rings++;
    return `${first}%${rings}${others}%${rings}`;
  };
  const pieces: ((depth: number) => string)[] = [
    () => pick(['C', 'C', 'C', 'N', 'O', 'S']),
    () => pick(['C(=O)N', 'C(=O)O', 'C#C', 'C(F)(F)']),
    () => pick(['C/C=C/C', 'C/C=C\\C']),
    (depth) => `${pick(['[C@H]', '[C@@H]'])}(${branch(depth)})`,
    (depth) => `C(${branch(depth)})(${branch(depth)})`,
    (depth) => close('c', `c(${branch(depth)})c${pick(['c', 'n'])}cc`),
    (depth) => close('C', `CC(${branch(depth)})C${pick(['', 'C'])}C`),
    () => `${close('C', `CC2CC${pick(['', 'C'])}C`)}C2`,
  ];
  const chain = (length: number, depth: number): string =>
    Array.from({ length }, () => pieces[random(3) ? 0 : random(pieces.length)](depth)).join('');
  return `C${chain(size, 0)}C`;
}

test.each`
  text                                    | about
  ${'C/C(=C\\C)/C(=O)O'}                  | ${'three neighbours'}
  ${'CC/C=C\\C=C/CC'}                     | ${'one mark for two bonds'}
  ${'C(/F)(\\Cl)=C(/Br)I'}                | ${'an atom placed before its neighbours'}
  ${'CC1CCC/C1=C1/CCCC1C'}                | ${'between two rings'}
  ${'CN(C)CC/C=C/1\\c2ccccc2COc2ccccc12'} | ${'a mark before a ring number'}
  ${'CO/C(=C/C)c1c(C)cccc1C(C)(C)C'}      | ${'a part that must be turned away'}
`('$text keeps the sides of its double bonds: $about', ({ text }) => {
  expect(faultsInDrawing(text)).toEqual([]);
});

const molecules = Array.from({ length: 80 }, (_, seed) => randomMolecule(seed, 4 + (seed % 16)));

test('random molecules read back from their drawings as they were written', () => {
  const faults = molecules.map((text) => [text, ...faultsInDrawing(text)]);
  expect(faults.filter(({ length }) => length > 1)).toEqual([]);
});

test('all their bonds are equally long, except in bridged systems, and no atoms lie on one another', () => {
  for (const text of molecules) {
    const layout = new MoleculeLayout();
    layout.initDraw(Parser.parse(text));
    layout.processGraph();
    const { vertices, edges } = layout.graph;
    const distance = (a: number, b: number) => vertices[a].position.distance(vertices[b].position) / layout.opts.bondLength;
    const bridged = layout.getBridgedRings().map(({ id }) => id);
    for (const { sourceId, targetId } of edges)
      if (!layout.getCommonRings(sourceId, targetId).some((id) => bridged.includes(id)))
        expect(distance(sourceId, targetId), text).toBeCloseTo(1);
    const nearest = vertices.flatMap(({ id }) => vertices.slice(0, id).map((other) => distance(id, other.id)));
    expect(Math.min(...nearest), text).toBeGreaterThan(0.25);
  }
});
