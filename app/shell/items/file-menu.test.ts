// @vitest-environment jsdom
import { expect, test } from 'vitest';
import { QuenloFile } from '../../core/files/quenlo-file';
import { testRoot } from '../../root/test-root';
import { SidebarTab } from '../screen/sidebar-tab-list';
import { fileMenuOf } from './file-menu';

const { root } = testRoot({ userName: 'ann' });
root.files.rootFolder.addSubfolderData({ id: 'a', name: 'A', path: 'A', children: [] } as never);

test.each`
  type         | data                       | tab        | offers
  ${'folder'}  | ${{ children: [] }}        | ${'FILES'} | ${'move_to_folder rename delete'}
  ${'note'}    | ${{ owner: 'ann' }}        | ${'FILES'} | ${'move_to_folder rename delete'}
  ${'note'}    | ${{ owner: 'ann' }}        | ${'NOTES'} | ${'rename delete'}
  ${'note'}    | ${{ owner: 'bob' }}        | ${'FILES'} | ${'delete'}
  ${'article'} | ${{ status: 'draft' }}     | ${'FILES'} | ${'delete preview_in_parlith'}
  ${'article'} | ${{ status: 'published' }} | ${'FILES'} | ${'preview_in_parlith'}
  ${'pdf'}     | ${{ status: 'uploading' }} | ${'FILES'} | ${''}
  ${'pdf'}     | ${{ status: 'split' }}     | ${'FILES'} | ${'delete'}
  ${'pdf'}     | ${{ status: 'error' }}     | ${'FILES'} | ${'delete'}
`('a $type $data in $tab offers $offers', ({ type, data, tab, offers }) => {
  const { screen } = root.uiStore;
  screen.activeTab = SidebarTab[tab as keyof typeof SidebarTab];
  screen.sidebarTabsClosed = false;
  const item = new QuenloFile(root, type, data);
  expect(
    fileMenuOf(item)
      .map(({ text }) => text)
      .join(' '),
  ).toBe(offers);
});
