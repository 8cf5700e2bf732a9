// @vitest-environment jsdom
import { expect, test, vi } from 'vitest';
import { QuenloFile } from '../../core/files/quenlo-file';
import { cleanPages, pass } from '../../documents/testing/clean-page';
import { openPage } from '../../documents/testing/open-page';
import { noReply, refusal, testRoot } from '../../root/test-root';

cleanPages();

test('a title that the server refuses does not stay in the navbar, and one that it takes closes the dialog', async () => {
  const { root, server } = await openPage();
  const { modal, uiStore } = root;
  const { screen } = uiStore;
  server.on('PATCH /v2/notes/a', refusal(403));
  modal.openRenameCurrentNoteModal();
  const refused = uiStore.onAcceptCurrentNoteRename(' New ', 'a');
  expect(screen.title).toBe('New');
  await refused;
  expect([screen.title, modal.isRenameCurrentNoteOpen]).toEqual(['a', true]);

  server.on('PATCH /v2/notes/a', { uuid: 'a', title: 'New' });
  await uiStore.onAcceptCurrentNoteRename('New', 'a');
  expect([screen.title, modal.isRenameCurrentNoteOpen]).toEqual(['New', false]);
});

test('of several titles that are typed while the server is slow the last one stays, whatever becomes of the first', async () => {
  const { root, server, notes, currentData } = await openPage();
  const { screen } = root.uiStore;
  let answers = 0;
  notes.line = ({ method }, answer) =>
    method === 'PATCH' ? new Promise((done) => setTimeout(() => done(answers++ ? answer() : refusal(403)), 3000)) : answer();
  const type = (title: string) => root.uiStore.onAcceptCurrentNoteRename(title, screen.title ?? '');
  type('One');
  type('Two');
  type('Three');
  await currentData.openDocumentForEdit('b', false);
  type('Other');
  expect(screen.title).toBe('Other');
  await pass(3500);
  await currentData.openDocumentForEdit('a', false);
  expect(screen.title).toBe('Three');
  await pass(3000);
  const stored = ['a', 'b'].map((id) => notes.notes.get(id)?.title);
  expect([screen.title, ...stored]).toEqual(['Three', 'Three', 'Other']);
  expect(server.sent('PATCH /v2/notes/a')).toHaveLength(2);
});

test('a typed title outlasts a server that is out of order, and a line that is cut for long', async () => {
  const { root, server, notes } = await openPage();
  const { screen } = root.uiStore;
  const answers = [refusal(503)];
  notes.line = ({ method }, answer) => (method === 'PATCH' && answers.pop()) || answer();
  root.uiStore.onAcceptCurrentNoteRename('One', 'a');
  await pass(1500);
  expect([notes.notes.get('a')?.title, root.errors.isServerError]).toEqual(['One', false]);

  root.detector.setOffline();
  notes.line = noReply;
  root.uiStore.onAcceptCurrentNoteRename('Two', 'One');
  await pass(60_000);
  expect([notes.notes.get('a')?.title, screen.title]).toEqual(['One', 'Two']);
  notes.line = (_request, answer) => answer();
  root.detector.setOnline();
  await pass(1500);
  expect([notes.notes.get('a')?.title, screen.title]).toEqual(['Two', 'Two']);
  expect(server.sent('PATCH /v2/notes/a').length).toBeLessThan(12);
});

test.each`
  kind      | isSmall  | asks | shows
  ${'note'} | ${false} | ${1} | ${'the field of the row'}
  ${'note'} | ${true}  | ${1} | ${'isRenameNoteOpen'}
  ${'pdf'}  | ${false} | ${1} | ${'the field of the row'}
  ${'pdf'}  | ${true}  | ${1} | ${'isRenamePdfOpen'}
  ${'kivo'} | ${false} | ${0} | ${'the field of the row'}
  ${'kivo'} | ${true}  | ${0} | ${'isRenameKivoOpen'}
`('renaming a $kind, on a small screen: $isSmall', async ({ kind, isSmall, asks, shows }) => {
  const { root } = testRoot({ userName: 'ann' });
  const { modal, uiStore } = root;
  uiStore.screen.screenWidth = isSmall ? 400 : 1400;
  const asked = vi.spyOn(uiStore.currentData, 'checkForUnsavedChanges').mockResolvedValue(true);
  await uiStore.onRenameFileClicked(new QuenloFile(root, kind, { id: 'x', uuid: 'x', title: 'X', input_file: 'x.pdf' } as never));
  const open = Object.entries(modal).find(([flag, value]) => flag.endsWith('Open') && value)?.[0];
  expect([asked.mock.calls.length, uiStore.renamingFile ? 'the field of the row' : open]).toEqual([asks, shows]);
});

test('a name that is typed in the list outlasts the answer to the title before it', async () => {
  const { root, notes } = await openPage();
  const { uiStore } = root;
  notes.line = ({ method }, answer) => (method === 'PATCH' ? new Promise((done) => setTimeout(() => done(answer()), 3000)) : answer());
  uiStore.onAcceptCurrentNoteRename('One', 'a');
  await uiStore.onRenameFileClicked(root.notes.findNoteByUuid('a') as QuenloFile);
  await pass(3500);
  expect(uiStore.renamingFile?.id).toBe('a');
  uiStore.onUpdateFileTitle('Two');
  await pass(3500);
  expect([uiStore.renamingFile, notes.notes.get('a')?.title]).toEqual([null, 'Two']);
});

test('the name field takes no focus from whoever writes on until the text is saved', async () => {
  const { root, currentData } = await openPage();
  let save = (_isSaved: boolean) => {};
  vi.spyOn(currentData, 'checkForUnsavedChanges').mockReturnValue(new Promise((done) => (save = done)));
  const clicked = root.uiStore.onRenameFileClicked(root.notes.findNoteByUuid('b') as QuenloFile);
  dispatchEvent(new Event('input'));
  save(true);
  await clicked;
  expect(root.uiStore.renamingFile).toBeNull();
});

test.each(['folder', 'note'])('the field of a %s closes with its answer, and another one that is open by then stays', async (kind) => {
  const { root, server } = testRoot({ userName: 'ann' });
  const { files, notes, uiStore } = root;
  const { currentData } = uiStore;
  const folder = { id: 'f', name: 'F', path: 'f', modified_at: '2026-01-01', children: [] };
  server.on('GET /v1/folders', [folder]).on('PATCH /v1/folders/f', folder);
  await files.fetchFolders();
  notes.notesList = notes.getNotesAsQuenloFiles([{ uuid: 'n', title: 'N', slug: 'n', owner: 'ann', modified_at: '2026-01-01' }]);
  const items = [files.findFolderById('f'), notes.findNoteByUuid('n')] as QuenloFile[];
  const [item, other] = kind === 'folder' ? items : items.reverse();
  for (const next of [undefined, other]) {
    currentData.setRenamingFile(item);
    const answered = uiStore.onUpdateFileTitle('New');
    if (next) currentData.setRenamingFile(next);
    await answered;
    expect(uiStore.renamingFile).toBe(next ?? null);
  }
});

test.each`
  typed        | stored
  ${'new'}     | ${'new.PDF'}
  ${'new.pdf'} | ${'new.pdf'}
`('a PDF that gets the name "$typed" in its row is called $stored', async ({ typed, stored }) => {
  const { root, server } = testRoot();
  server.on('PATCH /v1/pdfs/x', ({ body }: { body: object }) => ({ pdf: body }));
  await root.files.renameFile(new QuenloFile(root, 'pdf', { id: 'x', input_file: 'old.PDF' } as never), typed);
  expect(server.sent('PATCH /v1/pdfs/x').map(({ body }) => body)).toEqual([{ input_file: stored }]);
});
