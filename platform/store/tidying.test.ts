import { mkdirSync, mkdtempSync, readdirSync, utimesSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { expect, test } from 'vitest';
import { testPlatform } from '../testing';

/** What a platform that ended between two steps, or whose users never came back, has left behind for two days. */
const left = `pdfs/gone/original.pdf pdf-images/gone/1.jpg feedback/gone/0 conversions/gone/docx projects/a.zip temp_files/1/half`.split(
  ' ',
);

test('files that no record names go after a day, and nothing else does', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'kivo-'));
  const now = Date.now() / 1000;
  const age = (path: string, days: number) => utimesSync(path, now - days * 86_400, now - days * 86_400);
  for (const file of [...left, 'pdfs/new/original.pdf', 'kivos/a.png', 'other']) {
    const path = join(folder, file);
    mkdirSync(dirname(path), { recursive: true });
    writeFileSync(path, '');
    for (let at = path; at !== folder; at = dirname(at)) age(at, file.includes('new') ? 0 : 2);
  }
  const platform = await testPlatform(folder);
  await platform.http.ready();
  const files = readdirSync(folder, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile() && !/\.db|gitignore/.test(entry.name))
    .map((entry) => join(entry.parentPath, entry.name).slice(folder.length + 1));
  expect(files.sort()).toEqual(['kivos/a.png', 'other', 'pdfs/new/original.pdf']);
  await platform.close();
});
