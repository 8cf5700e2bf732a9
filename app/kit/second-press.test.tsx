// @vitest-environment jsdom
import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { endsName } from './second-press';

test('the second Enter behind a name reaches nothing, a later one does, and one behind other keys', () => {
  vi.useFakeTimers();
  const onName = vi.fn();
  const onText = vi.fn();
  render(
    <>
      <input onKeyDown={(event) => endsName(event) && onName()} />
      <textarea onKeyDown={onText} />
    </>,
  );
  const [name, text] = screen.getAllByRole('textbox');
  const enter = (field: HTMLElement, isComposing = false) => fireEvent.keyDown(field, { key: 'Enter', isComposing });
  enter(name, true);
  expect(onName).not.toHaveBeenCalled();
  enter(name);
  // False: the browser does nothing either.
  expect([onName.mock.calls.length, enter(text), onText.mock.calls.length]).toEqual([1, false, 0]);
  vi.advanceTimersByTime(500);
  expect([enter(text), onText.mock.calls.length]).toEqual([true, 1]);
  enter(name);
  fireEvent.keyDown(text, { key: 'a' });
  expect(enter(text)).toBe(true);
});
