// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { observer } from 'mobx-react-lite';
import { afterEach, expect, test } from 'vitest';
import { QuenloFile } from '../../core/files/quenlo-file';
import { RootStoreContext } from '../../core/use-stores';
import { testRoot } from '../../root/test-root';
import { PdfConvertBox } from './pdf-convert-box';

afterEach(cleanup);

test('whoever doesn’t want to be asked again closes the boxes of all PDFs with one of them', () => {
  const { root } = testRoot();
  root.pdfs.showNotificationPdfs = ['a', 'b', 'c'].map((id) => new QuenloFile(root, 'pdf', { id, status: 'completed' } as never));
  const Boxes = observer(() => root.pdfs.showNotificationPdfs.map((pdf) => <PdfConvertBox key={pdf.id} item={pdf} />));
  render(
    <RootStoreContext value={root}>
      <Boxes />
    </RootStoreContext>,
  );
  const count = () => screen.queryAllByRole('checkbox').length;
  fireEvent.click(screen.getAllByRole('button', { name: 'Close' })[0]);
  expect(count()).toBe(2);
  fireEvent.click(screen.getAllByRole('checkbox')[0]);
  expect(count()).toBe(2);
  fireEvent.click(screen.getAllByRole('button', { name: 'Close' })[0]);
  expect(count()).toBe(0);
});
