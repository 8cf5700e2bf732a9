import { type BrowserContext, chromium, type Page } from 'playwright-core';
import { expect } from 'vitest';
import { chromium as findBrowser } from '../scripts/chromium.mjs';

const ownAddresses = /^((http|ws):\/\/localhost:|data:|blob:)/;

/** The machine's own browser. Each `visit` is a person with cookies of his own; `problems` tells what went wrong in any page. */
export async function openBrowser() {
  const browser = await chromium.launch({
    executablePath: findBrowser(),
    args: [
      '--disable-gpu',
      '--disable-quic',
      '--disable-background-networking',
      '--disable-component-update',
      '--disable-sync',
      '--no-first-run',
    ],
  });
  const problems: string[] = [];
  const watch = (page: Page) => {
    page.on('pageerror', (error) => problems.push(`${error}\n${error.stack ?? ''}`));
    page.on('request', (request) => {
      if (!ownAddresses.test(request.url())) problems.push(`A request leaves the machine: ${request.url()}`);
    });
  };
  const visit = async (cookies: Parameters<BrowserContext['addCookies']>[0] = [], viewport = { width: 1440, height: 900 }) => {
    const context = await browser.newContext({ viewport });
    await context.addCookies(cookies);
    context.on('page', watch);
    return context.newPage();
  };
  return { visit, problems, close: () => browser.close() };
}

/** Where the text is typed, and where it is read. */
export const editorOf = (page: Page) => page.locator('.cm-content');
export const previewOf = (page: Page) => page.locator('#preview-content');
/** The text has the keys again a few milliseconds after a dialog or a menu has closed: before a person can press one, but not before a test. */
export const hasKeysAgain = (page: Page, message?: string) =>
  expect.poll(() => editorOf(page).evaluate((editor) => editor === document.activeElement), { message }).toBe(true);
export const typeAtEnd = async (page: Page, text: string) => {
  await editorOf(page).click();
  await page.keyboard.press('Control+End');
  await page.keyboard.type(text, { delay: 15 });
};

export const turnIntoPhone = async (page: Page) => {
  await page.addInitScript(() => Object.defineProperty(navigator, 'userAgent', { value: `${navigator.userAgent} Android` }));
  await page.reload();
};

/** Puts the cursor behind a piece of text, which may be coloured in parts. */
export async function clickBehind(page: Page, text: string) {
  await page.evaluate((found) => {
    const line = [...document.querySelectorAll('.cm-line')].find(({ textContent }) => textContent?.includes(found));
    if (!line?.textContent) throw new Error(`The editor shows no "${found}".`);
    let offset = line.textContent.indexOf(found) + found.length;
    const walker = document.createTreeWalker(line, NodeFilter.SHOW_TEXT);
    while (walker.nextNode()) {
      const node = walker.currentNode as Text;
      if (offset <= node.length) {
        getSelection()?.collapse(node, offset);
        return;
      }
      offset -= node.length;
    }
  }, text);
  await editorOf(page).focus();
}

/** A note's place in the list. */
export const listed = (page: Page, title: string) => page.getByText(`${title}.note`, { exact: true });
/** The question before unsaved text is left. */
export const questionOf = (page: Page) => page.getByRole('alertdialog').filter({ hasText: 'There are unsaved changes' });
export const answer = (page: Page, choice: 'Yes' | 'No' | 'Cancel') =>
  questionOf(page).getByRole('button', { name: choice, exact: true }).click();
