import { expect, test } from 'vitest';
import { faultsInDrawing, faultsWithoutHydrogens } from './compare';
import { molecules } from './molecules';

test.each(Object.entries(molecules))('%s is drawn as its text says', (_name, text) => {
  expect(faultsInDrawing(text)).toEqual([]);
  expect(faultsWithoutHydrogens(text)).toEqual([]);
});
