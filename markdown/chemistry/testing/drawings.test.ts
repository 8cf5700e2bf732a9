import { expect, test } from 'vitest';
import { faultsInDrawing, faultsWithoutHydrogens } from './compare';
import { knownMolecules } from './known-molecules';
import { molecules } from './molecules';
import { overlapsInDrawing } from './overlaps';

test.each(Object.entries(molecules))('%s is drawn as its text says', (_name, text) => {
  expect(faultsInDrawing(text)).toEqual([]);
  expect(faultsWithoutHydrogens(text)).toEqual([]);
});

test('in no known molecule do parts lie on one another', () => {
  const overlaps = knownMolecules.map((text) => [text, ...overlapsInDrawing(text)]);
  expect(overlaps.filter(({ length }) => length > 1)).toEqual([]);
});
