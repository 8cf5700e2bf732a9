// @vitest-environment jsdom
import { render } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { appHistory } from '../core/router/app-history';
import { Switch } from '../core/router/router';
import { RootStoreContext } from '../core/use-stores';
import { testRoot } from '../root/test-root';
import { mainRoutes } from './route-table';

// The screens themselves are tried in the browser; here it counts which one an address gets.
vi.mock('./edit-page/edit-document-page', () => ({
  EditDocumentPage: ({ isArticle }: { isArticle: boolean }) => (isArticle ? 'article editor' : 'note editor'),
}));
vi.mock('./main-layout', () => ({ MainLayout: ({ children }: { children: unknown }) => children }));
vi.mock('./lazy-pages', () => ({
  HomePage: () => 'home',
  PreviewPage: () => 'preview',
  HistoryPage: () => 'history',
  RawNotePage: () => 'raw text',
  NotFoundPage: () => 'not found',
}));

test.each`
  address                       | shows               | at
  ${'/'}                        | ${'note editor'}    | ${'/'}
  ${'/search'}                  | ${'home'}           | ${'/home'}
  ${'/editor'}                  | ${'note editor'}    | ${'/'}
  ${'/ann/notes/mine/edit'}     | ${'note editor'}    | ${'/ann/notes/mine/edit'}
  ${'/ann/articles/article-x'}  | ${'article editor'} | ${'/ann/articles/article-x'}
  ${'/bob/notes/shared/edit'}   | ${'note editor'}    | ${'/bob/notes/shared/edit'}
  ${'/bob/notes/private/edit'}  | ${'preview'}        | ${'/bob/notes/private'}
  ${'/ann/notes/mine/raw'}      | ${'raw text'}       | ${'/ann/notes/mine/raw'}
  ${'/ann/notes/mine/versions'} | ${'history'}        | ${'/ann/notes/mine/versions'}
  ${'/x/y/z/w'}                 | ${'not found'}      | ${'/x/y/z/w'}
  ${'/x/y/z/100%'}              | ${'not found'}      | ${'/x/y/z/100%'}
`('$address shows $shows', async ({ address, shows, at }) => {
  const { root } = testRoot({ userName: 'ann' });
  root.notes.isLoaded = true;
  root.notes.findNoteByUuid = (id) => (id === 'shared' ? ({} as never) : undefined);
  appHistory.guard(() => true);
  await appHistory.push(address);
  const { container, unmount } = render(
    <RootStoreContext value={root}>
      <Switch routes={mainRoutes} />
    </RootStoreContext>,
  );
  await vi.waitFor(() => expect(container.textContent).toBe(shows));
  expect(appHistory.address()).toBe(at);
  unmount();
});
