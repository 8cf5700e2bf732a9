// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ActionSheetProvider } from '../sheet/action-sheets';
import { DropdownMenu } from './dropdown-menu';

// Missing in jsdom; nothing is laid out here.
vi.stubGlobal(
  'ResizeObserver',
  class {
    observe() {}
    unobserve() {}
    disconnect() {}
  },
);

const copy = vi.fn();
const onVisibleChange = vi.fn();
let finish: () => void;
const save = vi.fn(
  () =>
    new Promise<void>((done) => {
      finish = done;
    }),
);

beforeEach(async () => {
  vi.clearAllMocks();
  render(
    <ActionSheetProvider>
      <DropdownMenu
        onVisibleChange={onVisibleChange}
        items={[
          { text: 'Text', isTitle: true, onClick: () => {} },
          { text: 'Copy', onClick: copy },
          { text: 'More', onClick: () => {}, children: [{ text: 'Inner', onClick: () => {} }] },
          { text: 'Save', onClick: save },
        ]}
      >
        <button type="button">Open</button>
      </DropdownMenu>
    </ActionSheetProvider>,
  );
  fireEvent.click(screen.getByText('Open'));
  await screen.findByText('Copy');
});
afterEach(cleanup);

const focused = () => document.activeElement?.textContent;
const press = (...keys: string[]) => {
  for (const key of keys) fireEvent.keyDown(document.activeElement as Element, { key });
  return focused();
};

test('the arrows go round, past the headings', () => {
  expect(focused()).toBe('Copy');
  expect(press('ArrowUp')).toBe('Save');
  expect(press('ArrowDown')).toBe('Copy');
  expect(press('ArrowDown')).toBe('More');
});

test('a submenu opens and closes by itself, then the menu', () => {
  expect(press('ArrowDown', 'ArrowRight')).toBe('Inner');
  expect(press('Escape')).toBe('More');
  expect(screen.queryByText('Inner')).toBeNull();
  expect(press('Escape')).toBe('Open');
});

test('Tab leads back to the button, Enter acts after the menu is closed', () => {
  expect(press('Tab')).toBe('Open');
  fireEvent.click(screen.getByText('Open'));
  fireEvent.keyDown(screen.getByText('Copy'), { key: 'Enter' });
  expect(copy).toHaveBeenCalledOnce();
});

test('the menu waits for what takes time', async () => {
  fireEvent.click(screen.getByText('Save'));
  expect(screen.getByText('Save').closest('[role=menuitem]')?.getAttribute('aria-busy')).toBe('true');
  expect(onVisibleChange).not.toHaveBeenCalledWith(false);
  await act(async () => finish());
  expect(onVisibleChange).toHaveBeenCalledWith(false);
});
