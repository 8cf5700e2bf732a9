import { expect, test } from 'vitest';
import { MoleculeLayout } from '../layout/layout';
import { Parser } from '../smiles/parser';

function prepare(text: string): MoleculeLayout {
  const layout = new MoleculeLayout();
  layout.initDraw(Parser.parse(text));
  return layout;
}

const c60 =
  'c12c3c4c5c1c1c6c7c2c2c8c3c3c9c4c4c%10c5c5c1c1c6c6c%11c7c2c2c7c8c3c3c8c9c4c4c9c%10c5c5c1c1c6c6c%11c2c2c7c3c3c8c4c4c9c5c1c1c6c2c3c41';

/** Sizes of the rings as the text has them, and as they are placed: a number in brackets is a bridged system. */
test.each`
  name                    | text                                                | rings                                       | placed
  ${'a chain'}            | ${'CCCC'}                                           | ${''}                                       | ${''}
  ${'benzene'}            | ${'c1ccccc1'}                                       | ${'6'}                                      | ${'6'}
  ${'naphthalene'}        | ${'c1ccc2ccccc2c1'}                                 | ${'6 6'}                                    | ${'6 6'}
  ${'a spiro compound'}   | ${'C1CCC2(CC1)CCCC2'}                               | ${'5 6'}                                    | ${'5 6'}
  ${'two molecules'}      | ${'C1CC1.C1CCC1'}                                   | ${'3 4'}                                    | ${'3 4'}
  ${'a bonded dot'}       | ${'C1CC.C1'}                                        | ${''}                                       | ${''}
  ${'norbornane'}         | ${'C1CC2CCC1C2'}                                    | ${'5 5'}                                    | ${'(7)'}
  ${'pyrene'}             | ${'c1cc2ccc3cccc4ccc(c1)c2c34'}                     | ${'6 6 6 6'}                                | ${'(16)'}
  ${'cubane'}             | ${'C12C3C4C1C5C2C3C45'}                             | ${'4 4 4 4 4'}                              | ${'(8)'}
  ${'a cage with a tail'} | ${'C1CC2CCC1C2c1ccc2ccccc2c1'}                      | ${'5 5 6 6'}                                | ${'(7) 6 6'}
  ${'a large ring'}       | ${`C1${'C'.repeat(998)}C1`}                         | ${'1000'}                                   | ${'1000'}
  ${'porphine'}           | ${'c1cc2cc3ccc(cc4ccc(cc5ccc(cc1n2)[nH]5)n4)[nH]3'} | ${'5 5 5 5 16'}                             | ${'(24)'}
  ${'a fullerene'}        | ${c60}                                              | ${'5 '.repeat(12) + '6 '.repeat(19).trim()} | ${'(60)'}
`('$name has the rings $rings', ({ text, rings, placed }) => {
  const layout = prepare(text);
  expect(layout.rings.map((ring) => ring.getSize()).join(' ')).toBe(rings);
  expect(layout.placedRings.map((ring) => (ring.isBridged ? `(${ring.getSize()})` : ring.getSize())).join(' ')).toBe(placed);
});

test('members follow one another round their ring', () => {
  const { graph, rings } = prepare('C[C@]12CC[C@H]3[C@H]([C@@H]1CC[C@@H]2O)CCC4=CC(=O)CC[C@]34C');
  expect(rings).toHaveLength(4);
  for (const { members } of rings)
    for (const [index, id] of members.entries()) expect(graph.hasEdge(id, members.at(index - 1) ?? id)).toBe(true);
});

test('ends soon in a net of thousands of rings', () => {
  // Atoms in a spiral within a spiral, each bonded to those 5 and 23 places before it.
  const atoms = 1000;
  const numbers = (atom: number) =>
    [5, 23].map((width) => `%${10 + width + (atom % width)}`.repeat(atom < width || atom >= atoms - width ? 1 : 2)).join('');
  const text = Array.from({ length: atoms }, (_, atom) => `C${numbers(atom)}`).join('');
  expect(prepare(text).rings).toHaveLength(2 * atoms - 5 - 23);
});
