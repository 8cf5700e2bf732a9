// @vitest-environment jsdom
import { autorun, runInAction } from 'mobx';
import { expect, test } from 'vitest';
import { testRoot } from '../../root/test-root';
import { readItems } from './item-changes';
import { QuenloFile } from './quenlo-file';

test('a list is read again after every change of an item that it may show', () => {
  const { root } = testRoot({ userName: 'ann' });
  const note = new QuenloFile(root, 'note', { uuid: 'n', title: 'A', slug: '', content: '' });
  const opened = new QuenloFile(root, 'note', note.data);
  let read = '';
  let times = 0;
  const stop = autorun(() => {
    read = readItems(() => `${note.title} ${note.displayOrder}`);
    times++;
  });
  opened.updateData({ title: 'B' });
  expect(read).toBe('B undefined');
  runInAction(() => {
    note.displayOrder = 1;
    note.data = { uuid: 'n', title: 'C', slug: '', content: '' };
  });
  expect(read).toBe('C 1');
  note.updateData({ title: 'D' });
  expect(read).toBe('D 1');
  times = 0;
  note.updateData({ content: 'typed' });
  expect(times).toBe(0);
  stop();
});
