// @vitest-environment jsdom
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { QuenloMarkdownModel } from '../../engine/model';
import { addContextMenuListeners, installClipboardCopy, removeContextMenuListeners } from './index';

installClipboardCopy();
let copied: string[] = [];
let refuses = false;

/** Without HTTPS there is only the selection and the copy command. */
function copySelection(): boolean {
  if (!refuses) copied.push(document.getSelection()?.toString() ?? '');
  return !refuses;
}
beforeEach(() => {
  copied = [];
  refuses = false;
  Object.assign(document, { execCommand: copySelection });
  addContextMenuListeners();
});
afterEach(() => {
  removeContextMenuListeners();
  vi.useRealTimers();
  document.body.innerHTML = '';
});

const outMath = { include_latex: true, include_asciimath: true, include_mathml: true };
function show(text: string): Element {
  document.body.innerHTML = QuenloMarkdownModel.markdownToHTML(text, { outMath, copyToClipboard: true });
  return document.querySelector('svg') as Element;
}
const send = (target: Element, type: string, more: object = {}) =>
  target.dispatchEvent(new MouseEvent(type, { bubbles: true, cancelable: true, ...more }));
const press = (key: string) => document.activeElement?.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
const titles = () => Array.from(document.querySelectorAll('.qmd-menu-item-title'), ({ textContent }) => textContent);
const marked = () =>
  Array.from(document.querySelectorAll<HTMLElement>('.active .qmd-menu-item-icon'), ({ style }) => style.display !== 'none');

test('a right click offers the formats of a formula, and the keys copy them', async () => {
  expect(send(show('$a<b$'), 'contextmenu')).toBe(false);
  expect(titles()).toEqual(['LaTeX', 'Asciimath', 'Mathml']);
  press('ArrowUp');
  press('ArrowDown');
  expect(copied[0]).toMatch(/^<math[\s\S]*<mo>&lt;<\/mo>[\s\S]*<\/math>$/);
  expect(copied[1]).toBe('a<b');
  await vi.waitFor(() => expect(marked()).toEqual([true]));
  press('Escape');
  expect(titles()).toEqual([]);
});

test('a copy that the browser refuses is not marked as done', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  send(show('$a$'), 'contextmenu');
  refuses = true;
  press('ArrowDown');
  await Promise.resolve();
  expect(marked()).toEqual([false]);
});

test('the outermost element counts, one menu at a time; what has no formats opens none', () => {
  show('$a$');
  const formula = document.body.innerHTML;
  document.body.innerHTML = `<div class="inline-tabular"><table><tbody><tr><td>${formula}</td></tr></tbody></table><tsv>\ta\t</tsv></div>`;
  const svg = document.querySelector('svg') as Element;
  send(svg, 'contextmenu');
  send(svg, 'contextmenu');
  expect(titles()).toEqual(['TSV']);
  send(document.querySelector('.qmd-menu-item') as Element, 'click');
  expect(copied).toEqual(['\ta\t']);
  send(document.body, 'contextmenu');
  expect(titles()).toEqual([]);
});

test.each`
  width   | height | at             | style
  ${1280} | ${800} | ${[1100, 700]} | ${'left: 956px; top: 632px;'}
  ${1280} | ${800} | ${[100, 200]}  | ${'left: 100px; top: 200px;'}
  ${400}  | ${700} | ${[100, 200]}  | ${'left: 0px; bottom: 0px; position: fixed; max-width: 100vw;'}
`('in a window of $width × $height the menu for $at is placed at $style', ({ width, height, at: [clientX, clientY], style }) => {
  Object.assign(window, { innerWidth: width, innerHeight: height });
  send(show('$a$'), 'contextmenu', { clientX, clientY });
  expect(document.querySelector('.qmd-menu')?.getAttribute('style')).toBe(style);
});

test('a tap opens the menu, and the next one closes it', () => {
  Object.assign(document.documentElement, { ontouchstart: null });
  const svg = show('$a$');
  const tap = () => ['pointerdown', 'click'].map((type) => send(svg, type));
  tap();
  expect(titles()).toHaveLength(3);
  tap();
  expect(titles()).toHaveLength(0);
  Reflect.deleteProperty(document.documentElement, 'ontouchstart');
});

test('the button of a block copies its code, and says so only when it did', async () => {
  vi.useFakeTimers();
  show('```\na < b\n```');
  const button = document.querySelector('clipboard-copy') as Element;
  const icons = () => Array.from(button.querySelectorAll('svg'), ({ style }) => style.display);
  refuses = true;
  send(button.querySelector('path') as Element, 'click');
  await vi.advanceTimersByTimeAsync(0);
  expect([copied, button.getAttribute('aria-label'), icons()]).toEqual([[], 'Copy', ['inline-block', 'none']]);
  refuses = false;
  send(button.querySelector('path') as Element, 'click');
  await vi.advanceTimersByTimeAsync(0);
  expect([copied, button.getAttribute('aria-label'), icons()]).toEqual([['a < b\n'], 'Copied', ['none', 'inline-block']]);
  (button as HTMLElement).focus();
  for (const key of ['Enter', ' ', 'a']) press(key);
  expect(copied).toHaveLength(3);
  await vi.advanceTimersByTimeAsync(2000);
  expect([button.getAttribute('aria-label'), icons()]).toEqual(['Copy', ['inline-block', 'none']]);
});
