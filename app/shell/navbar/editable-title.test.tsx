// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { EditableTitle } from './editable-title';

afterEach(cleanup);

test('what is typed stays whole when the title changes elsewhere', () => {
  const onFinish = vi.fn();
  const field = (value: string) => <EditableTitle value={value} placeholder="" maxLength={100} noRename={false} onFinish={onFinish} />;
  const { rerender } = render(field('Old'));
  const input = screen.getByRole('textbox') as HTMLInputElement;
  input.focus();
  fireEvent.change(input, { target: { value: 'Energy of' } });
  rerender(field('Old 2'));
  expect(input.value).toBe('Energy of');
  input.blur();
  expect(onFinish.mock.lastCall?.[0]).toMatchObject({ value: 'Energy of', previousValue: 'Old 2' });
});

test('Enter gives the new title once, and tells that the writer goes on', () => {
  const onFinish = vi.fn();
  render(<EditableTitle value="Old" placeholder="" maxLength={100} noRename={false} onFinish={onFinish} />);
  const field = screen.getByRole('textbox');
  field.focus();
  fireEvent.change(field, { target: { value: ' New ' } });
  fireEvent.keyDown(field, { key: 'Enter' });
  expect(onFinish.mock.calls).toEqual([[{ value: 'New', previousValue: 'Old', finishedActively: true }]]);
  // It would break the line in the note, which has the focus by then.
  const second = fireEvent.keyDown(document.body, { key: 'Enter' });
  expect(second).toBe(false);
  field.focus();
  field.blur();
  expect(onFinish.mock.lastCall?.[0].finishedActively).toBe(false);
});

test('the first click selects a made-up name, but not what was typed in its place', () => {
  render(<EditableTitle value="Untitled document 2" placeholder="" maxLength={100} noRename={false} onFinish={vi.fn()} />);
  const field = screen.getByRole<HTMLInputElement>('textbox');
  const click = () => {
    field.focus();
    field.setSelectionRange(3, 3);
    fireEvent.click(field);
    return [field.selectionStart, field.selectionEnd];
  };
  expect([click(), click()]).toEqual([
    [0, 19],
    [3, 3],
  ]);
  field.blur();
  field.focus();
  fireEvent.change(field, { target: { value: 'Energy of' } });
  expect(click()).toEqual([3, 3]);
});

test('a title goes on where it was broken off, until its document is opened anew', () => {
  const [item, anew] = [{}, {}];
  const field = (of: object) => <EditableTitle item={of} value="Old" placeholder="" maxLength={100} noRename={false} onFinish={vi.fn()} />;
  const input = () => screen.getByRole<HTMLInputElement>('textbox');
  const open = (of: object) => {
    cleanup();
    render(field(of));
    return [input().value, document.activeElement === input()];
  };
  expect(open(item)).toEqual(['Old', false]);
  fireEvent.change(input(), { target: { value: 'Energy of' } });
  expect(open(item)).toEqual(['Energy of', true]);
  expect(open(anew)).toEqual(['Old', false]);
});
