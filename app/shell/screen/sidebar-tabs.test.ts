// @vitest-environment jsdom
import { expect, test, vi } from 'vitest';
import { testRoot } from '../../root/test-root';
import { SidebarTab } from './sidebar-tab-list';

const { HOME, NOTES, PDFS, ARTICLES } = SidebarTab;

test.each`
  address                      | width   | tab         | closed
  ${'/ann/notes/1/edit'}       | ${1280} | ${NOTES}    | ${false}
  ${'/ann/notes/1/edit'}       | ${412}  | ${NOTES}    | ${true}
  ${'/ann/notes'}              | ${412}  | ${NOTES}    | ${false}
  ${'/ann/pdfs/42/view'}       | ${1280} | ${PDFS}     | ${false}
  ${'/ann/articles/1/edit'}    | ${1280} | ${ARTICLES} | ${false}
  ${'/ann/articles/article-x'} | ${412}  | ${ARTICLES} | ${false}
  ${'/home?q=x'}               | ${1280} | ${HOME}     | ${true}
`('$address at $width px starts with tab $tab, closed $closed', ({ address, width, tab, closed }) => {
  history.replaceState(null, '', address);
  window.innerWidth = width;
  const { screen } = testRoot({ userName: 'ann' }).root.uiStore;
  screen.setScreenWidth();
  screen.initSidebar();
  expect([screen.activeTab, screen.sidebarTabsClosed]).toEqual([tab, closed]);
});

test.each`
  address    | lastPage               | tab
  ${'/'}     | ${'/bob/notes/1/edit'} | ${NOTES}
  ${'/'}     | ${'/home?'}            | ${HOME}
  ${'/home'} | ${'/bob/notes/1/edit'} | ${HOME}
`('after the home page, $address with $lastPage shown last marks tab $tab', ({ address, lastPage, tab }) => {
  history.replaceState(null, '', address);
  window.innerWidth = 1280;
  Object.assign(localStorage, { sidebarActiveTabIndex: '6', lastOpenedPageURL: lastPage });
  const { screen } = testRoot({ userName: 'ann' }).root.uiStore;
  screen.setScreenWidth();
  screen.setDefaultSidebar();
  expect(screen.activeTab).toBe(tab);
});

test('an accepted invitation shows its note on a phone, not the list over it', async () => {
  history.replaceState(null, '', '/note-invite');
  window.innerWidth = 412;
  Object.assign(localStorage, { sidebarActiveTabIndex: String(NOTES), sidebarIsClosed: 'false' });
  const page = () => {
    const { root, server } = testRoot({ userName: 'ann' });
    root.uiStore.screen.setScreenWidth();
    root.uiStore.screen.initSidebar();
    return { ...root.uiStore, server };
  };
  const { server, onAcceptNoteEditorInvite } = page();
  server.on('POST /v3/note-invites/accept', { message: 'accepted_note_editor_invite', note_uuid: 'n' });
  vi.stubGlobal('location', { ...location, pathname: '/', assign: () => {} });
  await onAcceptNoteEditorInvite('token');
  const { screen } = page();
  expect([screen.activeTab, screen.sidebarTabsClosed]).toEqual([NOTES, true]);
});
