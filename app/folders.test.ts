import { readdirSync, readFileSync } from 'node:fs';
import { dirname, join, normalize } from 'node:path';
import { expect, test } from 'vitest';

/** From the bottom to the top: a folder imports only from those before it. Those of one row don't know each other. */
const rows = [['kit'], ['core'], ['editor'], ['documents'], ['kivos', 'pdfs', 'search'], ['shell'], ['root']];
const rowOf = (folder: string) => rows.findIndex((names) => names.includes(folder));

// Types leave nothing behind in the built application, so they may be named from below.
const valueImports = /^(?:import|export) (?!type )(?:[^'"]*? from )?'(\.[^']*)';/gms;

test('folders import each other in one direction', () => {
  const files = rows.flat().flatMap((folder) => readdirSync(`app/${folder}`, { recursive: true }).map((file) => join(folder, `${file}`)));
  const against = files
    .filter((file) => /\.tsx?$/.test(file) && !/\.(test|journey)\.tsx?$|bench|testing/.test(file))
    .flatMap((file) => {
      const [own] = file.split(/[\\/]/);
      return [...readFileSync(`app/${file}`, 'utf8').matchAll(valueImports)].flatMap(([, path]) => {
        const [other] = normalize(join(dirname(file), path)).split(/[\\/]/);
        return other !== own && rowOf(other) >= rowOf(own) ? `${file} -> ${path}` : [];
      });
    });
  expect(against).toEqual([]);
});
