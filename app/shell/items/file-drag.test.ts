// @vitest-environment jsdom
import { expect, test } from 'vitest';
import { QuenloFile } from '../../core/files/quenlo-file';
import { testRoot } from '../../root/test-root';
import { folderTakes } from './file-drag';

const { root } = testRoot();
const below = (id: string, ...children: object[]) => ({ id, name: id, path: id, children });
const tree = new QuenloFile(root, 'folder', below('', below('a', below('b', below('c'))), below('d')) as never);
const find = (id: string) =>
  id === 'note' ? new QuenloFile(root, 'note', { uuid: 'note', title: '', slug: '' }) : tree.findSubfolderByIdRecursively(id);

test.each`
  dragged          | onto   | taken
  ${['a']}         | ${'a'} | ${false}
  ${['a']}         | ${'c'} | ${false}
  ${['b']}         | ${'a'} | ${false}
  ${['c']}         | ${'a'} | ${true}
  ${['a']}         | ${'d'} | ${true}
  ${['note']}      | ${'a'} | ${true}
  ${['note', 'a']} | ${'b'} | ${false}
`('$dragged onto $onto', ({ dragged, onto, taken }) => {
  expect(folderTakes(find(onto) as QuenloFile, dragged.map(find))).toBe(taken);
});
