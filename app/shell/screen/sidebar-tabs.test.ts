// @vitest-environment jsdom
import { expect, test } from 'vitest';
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
