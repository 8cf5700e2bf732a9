import { expect, test } from 'vitest';
import { editBetween, textAfter } from './edits';

test('edits turn each text into the next and never hold half a character', () => {
  const letters = ['a', 'b', 'é', '😀', '😁', '👍🏽', '\n'];
  const text = () => Array.from({ length: Math.random() * 6 }, () => letters[Math.floor(Math.random() * letters.length)]).join('');
  for (let i = 0; i < 20_000; i++) {
    // Some of them long, so that they share whole pieces at both ends.
    const around = i % 10 ? '' : 'x😀'.repeat(Math.random() * 1500);
    const texts = ['', ...Array.from({ length: 4 }, () => around + text() + around)];
    const edits = texts.slice(1).map((after, at) => editBetween(texts[at], after));
    if (textAfter(edits) !== texts[4] || !edits.every((edit) => edit.text.isWellFormed())) expect.fail(JSON.stringify({ texts, edits }));
  }
});
