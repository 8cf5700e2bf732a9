import { closeSync, mkdtempSync, openSync, rmSync, writeSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { findDamage } from './damage';
import { Store } from './store';

test('a database that lost a page is named, a whole one is not', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'kivo-'));
  onTestFinished(() => rmSync(folder, { recursive: true, force: true }));
  new Store(folder).close();
  expect(await findDamage(folder)).toBeUndefined();
  const file = openSync(join(folder, 'kivo.db'), 'r+');
  writeSync(file, Buffer.alloc(4096), 0, 4096, 4096 * 2);
  closeSync(file);
  expect(await findDamage(folder)).toBeTruthy();
});
