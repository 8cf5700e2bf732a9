// @vitest-environment jsdom
import { expect, test, vi } from 'vitest';
import { QuenloFile } from '../../core/files/quenlo-file';
import { cleanPages } from '../../documents/testing/clean-page';
import { openPage } from '../../documents/testing/open-page';
import { refusal, testRoot } from '../../root/test-root';

cleanPages();

test('a title that the server refuses does not stay in the navbar, and one that it takes closes the dialog', async () => {
  const { root, server } = await openPage();
  const { modal, uiStore } = root;
  const { screen } = uiStore;
  server.on('PATCH /v2/notes/a', refusal(403));
  modal.openRenameCurrentNoteModal();
  const refused = uiStore.onAcceptCurrentNoteRename(' New ', 'a');
  // A second request is not sent while this one runs.
  uiStore.onAcceptCurrentNoteRename('Newer', 'a');
  expect(screen.title).toBe('New');
  await refused;
  expect([screen.title, modal.isRenameCurrentNoteOpen]).toEqual(['a', true]);

  server.on('PATCH /v2/notes/a', { uuid: 'a', title: 'New' });
  await uiStore.onAcceptCurrentNoteRename('New', 'a');
  expect([screen.title, modal.isRenameCurrentNoteOpen, server.sent('PATCH /v2/notes/a').length]).toEqual(['New', false, 2]);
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
