// @vitest-environment jsdom
import { i18nReady } from 'locales';
import { autorun } from 'mobx';
import { beforeAll, expect, test, vi } from 'vitest';
import { testRoot } from '../../root/test-root';
import { type FileRecord, type FileType, QuenloFile, sortFiles } from './quenlo-file';

beforeAll(() => i18nReady);

const { root } = testRoot({ userName: 'ann' });
const item = (type: FileType, record: object) => new QuenloFile(root, type, record as FileRecord);

test.each`
  type         | record                                                 | title              | shown                | opens
  ${'folder'}  | ${{ id: 'f', name: 'Lecture_notes' }}                  | ${'Lecture notes'} | ${'Lecture notes'}   | ${''}
  ${'pdf'}     | ${{ id: 'p', input_file: 'Paper.PDF' }}                | ${'Paper.PDF'}     | ${'Paper + .PDF'}    | ${'/ann/pdfs/p/view'}
  ${'pdf'}     | ${{ id: 'p', input_file: 'Paper' }}                    | ${'Paper'}         | ${'Paper + .pdf'}    | ${'/ann/pdfs/p/view'}
  ${'note'}    | ${{ uuid: 'n', title: 'On sets.Note' }}                | ${'On sets.Note'}  | ${'On sets + .Note'} | ${'/ann/notes/n/edit'}
  ${'note'}    | ${{ uuid: 'n', title: 'Shared', owner: 'bob' }}        | ${'Shared'}        | ${'Shared + .note'}  | ${'/bob/notes/n/edit'}
  ${'article'} | ${{ public_id: 'a', title: 'A', status: 'draft' }}     | ${'A'}             | ${'A + .dft'}        | ${'/ann/articles/a/edit'}
  ${'article'} | ${{ public_id: 'a', title: 'A', status: 'published' }} | ${'A'}             | ${'A + .art'}        | ${'/ann/articles/a/edit'}
  ${'kivo'}    | ${{ id: 'k' }}                                         | ${''}              | ${' + .kivo'}        | ${'/ann/kivos/k'}
`('$type $record', ({ type, record, title, shown, opens }) => {
  const file = item(type, record);
  expect(file.title).toBe(title);
  expect([file.titleWithoutExtension, file.extension].filter((part, i) => !i || part).join(' + ')).toBe(shown);
  expect(file.defaultOpenUrl).toBe(opens);
  expect(file.menuSidebarFilesItemId).toBe(`menu-sidebar-files-item-${type}-${file.id}`);
});

test.each`
  record                                                         | percent | progress
  ${{ total_pages: 7, completed_pages: 3, status: 'split' }}     | ${43}   | ${true}
  ${{ total_pages: 0, completed_pages: 3, status: 'loaded' }}    | ${0}    | ${true}
  ${{ status: 'uploading' }}                                     | ${0}    | ${false}
  ${{ status: 'uploading', show_conversion_progress: true }}     | ${0}    | ${true}
  ${{ total_pages: 2, completed_pages: 2, status: 'completed' }} | ${100}  | ${false}
`('the conversion of $record', ({ record, percent, progress }) => {
  const pdf = item('pdf', record);
  expect([pdf.pdfCompletedPagesPercent, pdf.pdfIsShowConversionProgress]).toEqual([percent, progress]);
});

test("another user's note can be read and selected, but not moved", () => {
  const shared = item('note', { uuid: 'n', owner: 'bob', title: 'On sets' });
  expect([shared.isSharedWithMeFile, shared.isMovable, shared.isSelectable]).toEqual([true, false, true]);
  expect(shared.noteShareableUrl).toBe(`${location.origin}/bob/notes/on-sets-n`);
  expect(item('note', { uuid: 'm' })).toMatchObject({ isSharedWithMeFile: false, isMovable: true });
});

test('lists show folders, then what is ranked first, then the latest change', () => {
  const at = (day: number) => new Date(2026, 1, day).toISOString();
  const list = [
    item('note', { uuid: 'today, later page', modified_at: at(9) }),
    item('note', { uuid: 'last week', modified_at: at(1) }),
    item('note', { uuid: 'yesterday', modified_at: at(8) }),
    item('folder', { id: 'folder' }),
  ];
  list[0].displayOrder = 1;
  list[1].displayOrder = 0;
  expect(sortFiles(list).map(({ id }) => id)).toEqual(['folder', 'yesterday', 'last week', 'today, later page']);
});

test('a note takes over only what its record has, a PDF everything', () => {
  const note = item('note', { uuid: 'n', title: 'Old' });
  note.updateData({ title: 'New', version: 4 });
  expect([note.title, note.version]).toEqual(['New', 0]);
  const pdf = item('pdf', { id: 'p', output_formats: { qmd: 'q' }, status: 'split' });
  pdf.updateData({ output_formats: { pdf: 'p' }, total_pages: 3 });
  expect(pdf.pdfData).toEqual({ id: 'p', output_formats: { qmd: 'q', pdf: 'p' }, status: 'split', total_pages: 3 });
});

test('two items over one record show the same, and what shows them follows', () => {
  const first = item('note', { uuid: 'n', title: 'Old' });
  const second = item('note', first.data);
  const titles: string[] = [];
  const stop = autorun(() => titles.push(second.title));
  first.updateData({ title: 'New' });
  stop();
  expect(titles).toEqual(['Old', 'New']);
});

test('a folder holds its tree', () => {
  const top = item('folder', {
    id: '',
    path: '',
    children: [
      { id: 'a', path: 'a', children: [{ id: 'b', path: 'a/b', children: [{ id: 'twin', path: 'a/b/twin' }] }] },
      { id: 'c', path: 'c', children: [{ id: 'twin', path: 'c/twin' }] },
    ],
  });
  const b = top.findSubfolderByIdRecursively('b');
  expect([top, b].map((folder) => folder?.foldersPath.map(({ id }) => id))).toEqual([[''], ['', 'a', 'b']]);
  expect([top.folderLevel, b?.folderLevel, b?.folderId]).toEqual([0, 2, 'a']);
  expect(b?.findParentFolderById('b')).toBeUndefined();
  expect(b?.findParentFolderById('')).toBe(top);
  // Depth first, but the children of one folder before their subtrees.
  expect(top.findSubfolderByIdRecursively('twin')?.folderData?.path).toBe('a/b/twin');
  expect(top.findSubfolderByPathRecursively('c/twin')?.folder.id).toBe('c');

  const added = b?.addSubfolderData({ id: 'd', name: 'D', path: 'a/b/d', children: [{ id: 'e', name: 'E', path: 'a/b/d/e' }] });
  expect(top.findSubfolderByIdRecursively('e')?.folder).toBe(added);
  b?.removeSubfolderById('d');
  expect(top.findSubfolderByIdRecursively('e')).toBeUndefined();
});

test('a file is no folder', () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  const note = item('note', { uuid: 'n' });
  expect([note.subfolders, note.foldersPath, note.addSubfolderData({ id: 'x', name: '', path: '' })]).toEqual([[], [], undefined]);
  expect(note.findSubfolderById('x')).toBeUndefined();
  expect(warn.mock.calls.map(([member]) => member)).toEqual([
    '[QuenloFile.subfolders]',
    '[QuenloFile.foldersPath]',
    '[QuenloFile.addSubfolderData]',
  ]);
});
