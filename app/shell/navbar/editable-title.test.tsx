// @vitest-environment jsdom
import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { EditableTitle } from './editable-title';

test('Enter gives the new title once, and tells that the writer goes on', () => {
  const onFinish = vi.fn();
  render(<EditableTitle value="Old" placeholder="" maxLength={100} noRename={false} onFinish={onFinish} />);
  const field = screen.getByRole('textbox');
  field.focus();
  fireEvent.change(field, { target: { value: ' New ' } });
  fireEvent.keyDown(field, { key: 'Enter' });
  expect(onFinish.mock.calls).toEqual([[{ value: 'New', previousValue: 'Old', finishedActively: true }]]);
  field.focus();
  field.blur();
  expect(onFinish.mock.lastCall?.[0].finishedActively).toBe(false);
});
