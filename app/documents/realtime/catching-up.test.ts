// @vitest-environment jsdom
import { expect, test, vi } from 'vitest';
import { appHistory } from '../../core/router/app-history';
import { type FakeServer, refusal, testRoot } from '../../root/test-root';
import { cleanPages } from '../testing/clean-page';

cleanPages();
const message = (record: object) => ({ channel: '', text: JSON.stringify(record) });
/** Answers with what was so when the request came; `meanwhile` happens before the answer does. */
const late = (answer: unknown, meanwhile: () => void) => () => {
  meanwhile();
  return answer;
};

const note = (uuid: string, fields: object = {}) => ({ uuid, title: uuid, slug: uuid, owner: 'ann', folder_id: '', version: 1, ...fields });
async function withNotes(...records: object[]) {
  const { root, server } = testRoot({ userName: 'ann' });
  server.on('GET /v2/notes', { notes: records });
  await root.notes.fetchNotesForEdit();
  const shown = () => root.notes.notesList.map(({ title, folderId }) => (folderId ? `${folderId}/${title}` : title)).join(' ');
  return { root, server, shown };
}

test('notes know better than an answer that messages, or the user, have overtaken', async () => {
  const { root, server, shown } = await withNotes(note('moved'), note('renamed'), note('gone'), note('other'));
  const news = () => {
    root.notes.handleNotesMessage(message({ id: 'moved', ...note('moved', { folder_id: 'f' }) }));
    root.notes.handleNotesMessage(message({ id: 'gone', deleted: true }));
    root.notes.findNoteByUuid('renamed')?.updateData({ title: 'Mine' });
    root.notes.createNewNoteLocally('New', '', '');
  };
  const old = [note('moved'), note('renamed', { title: 'Theirs' }), note('gone'), note('other', { folder_id: 'f' })];
  server.on('GET /v2/notes', late({ notes: old }, news));
  await root.notes.catchUpWithNotes();
  expect(shown()).toBe('New f/moved Mine f/other');
});

test('in place of an open note that is gone no other one opens that is gone, too', async () => {
  const { root, server, shown } = await withNotes(note('a'), note('b'), note('c'));
  root.uiStore.currentData.setCurrentFile(root.notes.notesList[0]);
  root.uiStore.currentData.setIsEditMode(true);
  server.on('GET /v2/notes', { notes: [note('c')] });
  await root.notes.catchUpWithNotes();
  expect([shown(), appHistory.address()]).toEqual(['c', '/ann/notes/c/edit']);
});

type Tree = { [name: string]: Tree };
/** `{ a: { b: {} } }` has the folder b in a. */
const folders = (tree: Tree, above = ''): object[] =>
  Object.entries(tree).map(([id, inside]) => ({ id, name: id, path: above + id, children: folders(inside, `${above}${id}/`) }));

test.each`
  before                            | after                               | meanwhile                                | shown
  ${{ a: { b: { c: {} } } }}        | ${{ new: { a: { b: { c: {} } } } }} | ${undefined}                             | ${'new new/a new/a/b new/a/b/c'}
  ${{ a: { b: { c: {} } } }}        | ${{ b: { a: {}, c: {} } }}          | ${undefined}                             | ${'b b/a b/c'}
  ${{ a: { b: { c: {} } }, d: {} }} | ${{ d: { c: {} } }}                 | ${undefined}                             | ${'d d/c'}
  ${{ a: {}, b: {} }}               | ${{ a: {}, b: {} }}                 | ${{ id: 'b', name: 'b', path: 'a/b' }}   | ${'a a/b'}
  ${{ a: {}, b: {} }}               | ${{ a: {}, b: {} }}                 | ${{ id: 'b', path: 'b', deleted: true }} | ${'a'}
  ${{ a: {} }}                      | ${{ a: {} }}                        | ${{ id: 'b', name: 'b', path: 'b' }}     | ${'a b'}
`('the folders $before become $after, and $meanwhile is newer: $shown', async ({ before, after, meanwhile, shown }) => {
  const { root, server } = testRoot({ userName: 'ann' });
  server.on('GET /v1/folders', folders(before));
  await root.files.fetchFolders();
  const tell = () => meanwhile && root.files.handleFoldersMessage(message(meanwhile));
  server.on('GET /v1/folders', late(folders(after), tell));
  await root.files.catchUpWithFolders();
  const paths = (tree = root.files.rootFolder): string[] =>
    tree.subfolders.flatMap((folder) => [
      folder.foldersPath
        .slice(1)
        .map(({ id }) => id)
        .join('/'),
      ...paths(folder),
    ]);
  expect(paths().sort().join(' ')).toBe(shown);
  expect(root.files.rootFolder.findSubfolderByIdRecursively('c')?.folderData?.path).toBe(
    shown.split(' ').find((path: string) => /\bc$/.test(path)),
  );
});

test('PDFs take over new names, and the open one leaves when it is gone', async () => {
  const { root, server } = testRoot({ userName: 'ann' });
  const pdf = (id: string, name = id) => ({ id, input_file: `${name}.pdf`, status: 'completed', folder_id: '' });
  const listed = (server: FakeServer, ...pdfs: object[]) => server.on('GET /v1/pdfs', { pdfs });
  vi.spyOn(root.pdfViewByImages, 'loadPages').mockResolvedValue();
  listed(server, pdf('open'), pdf('gone'), pdf('last'));
  await root.pdfs.fetchPdfs();
  const shown = () => root.pdfs.pdfsList.map(({ title }) => title);
  const { currentData, screen } = root.uiStore;
  currentData.setCurrentFile(root.pdfs.pdfsList[0]);

  server.on('GET /v1/pdfs/gone', refusal(404, 'unknown_pdf_id'));
  listed(server, pdf('new'), pdf('open', 'renamed'), pdf('last'));
  await root.pdfs.catchUpWithPdfs();
  expect([shown(), screen.title]).toEqual([['new.pdf', 'renamed.pdf', 'last.pdf'], 'renamed.pdf']);

  for (const id of ['new', 'open']) server.on(`GET /v1/pdfs/${id}`, refusal(404, 'unknown_pdf_id'));
  listed(server, pdf('last'));
  await root.pdfs.catchUpWithPdfs();
  expect([shown(), appHistory.address()]).toEqual([['last.pdf'], '/ann/pdfs/last/view']);
});
