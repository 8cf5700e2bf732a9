import { expect, test } from 'vitest';
import { checkTable } from './check';
import { fillTables } from './fill';
import { languagesWithTable, readTable, readTableText, type Table, tableText } from './tables';

test.each(languagesWithTable())('the table "%s" is complete and in its fixed layout', (code) => {
  expect(checkTable(readTable('en'), readTable(code))).toEqual([]);
  expect(readTableText(code)).toBe(tableText(readTable(code)));
});

const english = { n_one: 'File', n_other: '{{count}} files', ask: 'Is <1>{{name}}</1> it?\nReally?', group: { a: 'A' } };
test.each`
  change                                     | problem
  ${{ ask: 'Ist es <1>{{name}}</1>?\nJa?' }} | ${''}
  ${{ n_one: '{{count}} Datei' }}            | ${''}
  ${{ n_one: '{{number}} Datei' }}           | ${'n_one: other placeholders'}
  ${{ ask: 'Ist es <2>{{name}}</2>?\nJa?' }} | ${'ask: other tags'}
  ${{ ask: 'Ist es <1>{{name}}</1>? Ja?' }}  | ${'ask: other line breaks'}
  ${{ group: { a: '' } }}                    | ${'group.a: still to be translated'}
  ${{ group: { b: 'B' } }}                   | ${'The keys'}
`('$change gives "$problem"', ({ change, problem }) => {
  const found = checkTable(english, { ...english, ...change });
  expect(found.length).toBe(problem ? 1 : 0);
  expect(found.join()).toContain(problem);
});

test('only gaps are translated, once for all languages that lack a text', async () => {
  const tables = { en: { a: 'A', g: { b: 'B' } }, de: { a: '', g: { b: 'Be' } }, fr: { a: '', g: { b: '' } } };
  const asked: unknown[] = [];
  await fillTables(tables, async (text, languages) => {
    asked.push([text, languages]);
    return languages.includes('de') ? 'de: Ah\nes: no' : 'fr: Bé';
  });
  expect(asked).toEqual([
    ['A', ['de', 'fr']],
    ['B', ['fr']],
  ]);
  expect(tables).toEqual({ en: { a: 'A', g: { b: 'B' } }, de: { a: 'Ah', g: { b: 'Be' } }, fr: { a: '', g: { b: 'Bé' } } });
});

test('a new English text comes into the other tables, in its place', async () => {
  const tables: Record<string, Table> = {
    en: { a: 'A', b: 'B', g: { c: 'C', d: 'D' }, h: { e: 'E' } },
    de: { gone: 'Weg', b: 'Be', g: { d: 'De' } },
  };
  await fillTables(tables, async (text) => `de: ${text}!`);
  expect(JSON.stringify(tables.de)).toBe('{"a":"A!","b":"Be","g":{"c":"C!","d":"De"},"h":{"e":"E!"}}');
});
