// @vitest-environment jsdom
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { atPause, PAUSE_MS } from './pause';

beforeEach(() => {
  vi.useFakeTimers();
  document.body.innerHTML =
    '<div contenteditable="true" id="text"></div><div contenteditable="true" aria-readonly="true" id="locked"></div><a id="link"></a>';
});
afterEach(async () => {
  await vi.advanceTimersByTimeAsync(PAUSE_MS);
  vi.useRealTimers();
});
const happen = (kind: string, id: string, detail = 1) =>
  document.getElementById(id)?.dispatchEvent(new UIEvent(kind, { bubbles: true, detail }));

test.each`
  what                                           | kind         | id          | detail | waits
  ${'a key in the text'}                         | ${'keydown'} | ${'text'}   | ${0}   | ${true}
  ${'a word that is swiped on a phone'}          | ${'input'}   | ${'text'}   | ${0}   | ${true}
  ${'the cursor that is put into the text'}      | ${'click'}   | ${'text'}   | ${1}   | ${true}
  ${'the second click on what covered the text'} | ${'click'}   | ${'text'}   | ${2}   | ${false}
  ${'a key in a locked text'}                    | ${'keydown'} | ${'locked'} | ${0}   | ${false}
  ${'what a browser tells of that key'}          | ${'input'}   | ${'locked'} | ${0}   | ${false}
  ${'a key on a link'}                           | ${'keydown'} | ${'link'}   | ${0}   | ${false}
`('$what makes a question wait: $waits', async ({ kind, id, detail, waits }) => {
  const ask = vi.fn();
  happen(kind, id, detail);
  atPause(ask);
  expect(ask).toHaveBeenCalledTimes(waits ? 0 : 1);
  await vi.advanceTimersByTimeAsync(PAUSE_MS);
  expect(ask).toHaveBeenCalledTimes(1);
});

test('what comes in the midst of a sentence comes once, in its order, when the writer pauses', async () => {
  const told: string[] = [];
  const [first, second] = ['first', 'second'].map((name) => () => void told.push(name));
  for (let key = 0; key < 5; key++) {
    happen('keydown', 'text');
    for (const run of [first, second]) atPause(run);
    await vi.advanceTimersByTimeAsync(PAUSE_MS - 100);
  }
  expect(told).toEqual([]);
  await vi.advanceTimersByTimeAsync(100);
  expect(told).toEqual(['first', 'second']);
});
