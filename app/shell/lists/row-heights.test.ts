// @vitest-environment jsdom
import { expect, test } from 'vitest';
import { QuenloFile } from '../../core/files/quenlo-file';
import { testRoot } from '../../root/test-root';
import { filesRowHeights, rowHeight } from './row-heights';

const { root } = testRoot();
const just = new QuenloFile(root, 'pdf', { id: 'just', status: 'completed' } as never);
root.pdfs.showNotificationPdfs = [just];

test.each`
  type      | data                                                    | selecting | height
  ${'note'} | ${{}}                                                   | ${false}  | ${40}
  ${'pdf'}  | ${{ status: 'uploading' }}                              | ${false}  | ${40}
  ${'pdf'}  | ${{ status: 'split' }}                                  | ${false}  | ${66}
  ${'pdf'}  | ${{ status: 'split' }}                                  | ${true}   | ${40}
  ${'pdf'}  | ${{ status: 'uploading' }}                              | ${true}   | ${0}
  ${'pdf'}  | ${{ status: 'completed', id: 'just' }}                  | ${true}   | ${40}
  ${'pdf'}  | ${{ status: 'error' }}                                  | ${false}  | ${40}
  ${'pdf'}  | ${{ status: 'completed' }}                              | ${false}  | ${40}
  ${'pdf'}  | ${{ status: 'completed', show_conversion_progress: 1 }} | ${false}  | ${66}
  ${'pdf'}  | ${{ status: 'completed', id: 'just' }}                  | ${false}  | ${296}
`('a $type $data, selecting $selecting, is $height px high', ({ type, data, selecting, height }) => {
  expect(rowHeight(new QuenloFile(root, type, data), selecting, filesRowHeights)).toBe(height);
});
