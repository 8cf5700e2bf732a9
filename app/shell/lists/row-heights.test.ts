// @vitest-environment jsdom
import { expect, test } from 'vitest';
import { QuenloFile } from '../../core/files/quenlo-file';
import { testRoot } from '../../root/test-root';
import { filesRowHeights, rowHeight } from './row-heights';

const { root } = testRoot();
const just = new QuenloFile(root, 'pdf', { id: 'just', status: 'completed' } as never);
root.pdfs.showNotificationPdfs = [just];

test.each`
  type      | data                                                    | height
  ${'note'} | ${{}}                                                   | ${40}
  ${'pdf'}  | ${{ status: 'uploading' }}                              | ${40}
  ${'pdf'}  | ${{ status: 'split' }}                                  | ${66}
  ${'pdf'}  | ${{ status: 'error' }}                                  | ${40}
  ${'pdf'}  | ${{ status: 'completed' }}                              | ${40}
  ${'pdf'}  | ${{ status: 'completed', show_conversion_progress: 1 }} | ${66}
  ${'pdf'}  | ${{ status: 'completed', id: 'just' }}                  | ${296}
`('a $type $data is $height px high', ({ type, data, height }) => {
  expect(rowHeight(new QuenloFile(root, type, data), filesRowHeights)).toBe(height);
});
