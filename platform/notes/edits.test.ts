import { expect, test } from 'vitest';
import { applyEdit, editBetween } from './edits';

test('an edit turns the first text into the second and never holds half a character', () => {
  const letters = ['a', 'b', 'é', '😀', '😁', '👍🏽', '\n'];
  const text = () => Array.from({ length: Math.random() * 6 }, () => letters[Math.floor(Math.random() * letters.length)]).join('');
  for (let i = 0; i < 20_000; i++) {
    // Some of them long, so that they share whole pieces at both ends.
    const around = i % 10 ? '' : 'x😀'.repeat(Math.random() * 1500);
    const [before, after] = [around + text() + around, around + text() + around];
    const edit = editBetween(before, after);
    if (applyEdit(before, edit) !== after || !edit.text.isWellFormed()) expect.fail(JSON.stringify({ before, after, edit }));
  }
});
