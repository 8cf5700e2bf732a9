import { afterAll, beforeAll, expect, test } from 'vitest';
import { editorOf, openBrowser } from '../../../e2e/browser';
import { signUp, startPlatform } from '../../../e2e/platform';

let platform: Awaited<ReturnType<typeof startPlatform>>;
let browser: Awaited<ReturnType<typeof openBrowser>>;
let ann: Awaited<ReturnType<typeof signUp>>;
beforeAll(async () => {
  [platform, browser] = await Promise.all([startPlatform(), openBrowser()]);
  ann = await signUp(platform.address, 'ann');
});
afterAll(async () => {
  await browser.close();
  await platform.stop();
});

let notes = 0;
async function openNote(content: string, settings: Record<string, string> = {}) {
  const title = `Note ${++notes}`;
  const { uuid } = (await ann.ask('POST', '/v2/notes', { title, slug: `note-${notes}`, content })).body;
  const page = await browser.visit(ann.cookies);
  await page.addInitScript((items) => Object.assign(localStorage, items), settings);
  await page.goto(`${platform.address}/ann/notes/${uuid}/edit`);
  await editorOf(page).and(page.locator(':focus')).waitFor();
  return page;
}

test('a list offers environments while one is typed, to the keyboard and to screen readers', async () => {
  const page = await openNote('\n\ntext');
  const lines = () => page.locator('.cm-line').allTextContents();
  await page.keyboard.type('\\begin{al', { delay: 30 });
  const chosen = page.getByRole('option', { selected: true });
  await expect.poll(() => chosen.textContent()).toBe('\\begin{align}...\\end{align}');
  expect(await editorOf(page).getAttribute('aria-activedescendant')).toBe(await chosen.getAttribute('id'));
  // A list that has just opened leaves the key to the text.
  await page.waitForTimeout(100);
  await page.keyboard.press('Enter');
  await page.keyboard.type('x');
  expect(await lines()).toEqual(['\\begin{align}', 'x', '\\end{align}', '', 'text']);
  await page.keyboard.press('Control+End');
  await page.keyboard.type(' (');
  expect((await lines()).at(-1)).toBe('text (');
});

test('formulas are shown within the text, and follow what is typed', async () => {
  const page = await openNote('$$\na\n$$\n\n$$\na\n$$\n\n\\begin{equation}\nb\n\\end{equation}\n', {
    enableInlineRenderingInTwoPaneMode: 'true',
  });
  const widgets = page.locator('.qmd-widget[aria-hidden=true]');
  await expect.poll(() => widgets.count(), { timeout: 15_000 }).toBe(3);
  expect((await widgets.allTextContents()).join()).not.toContain('(1)');
  await page.locator('.cm-line').nth(1).click();
  await page.keyboard.type('+c');
  // The old formula stays until the new one is there.
  expect(await widgets.count()).toBe(3);
  await expect.poll(() => widgets.first().locator('latex').textContent()).toContain('a+c');
});
