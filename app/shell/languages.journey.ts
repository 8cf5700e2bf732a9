import { readFileSync } from 'node:fs';
import type { Page } from 'playwright-core';
import { expect } from 'vitest';
import { test } from '../../e2e/journey';

const languages = ['bn', 'de', 'es', 'fr', 'hi', 'it', 'ja', 'ko', 'pt', 'ru', 'ur', 'vi', 'zh'];
type Table = { [key: string]: string | Table };
const textsOf = (table: Table, path = ''): [string, string][] =>
  Object.entries(table).flatMap(([key, text]) =>
    typeof text === 'string' ? [[path + key, text.trim()]] : textsOf(text, `${path}${key}.`),
  );
const tableOf = (language: string) => new Map(textsOf(JSON.parse(readFileSync(`locales/${language}/translation.json`, 'utf8'))));

/** What a person reads, without what users have written themselves. */
const shownTexts = (page: Page): Promise<string[]> =>
  page.evaluate(() => {
    const texts: string[] = [];
    const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
    while (walker.nextNode()) {
      const holder = walker.currentNode.parentElement;
      const isOurs = !holder?.closest('.cm-editor, #preview-content, script, style');
      if (isOurs && holder?.checkVisibility()) texts.push(walker.currentNode.textContent?.trim() ?? '');
    }
    return texts;
  });

test('whoever chooses a language reads no other one, and no key in place of a text', async ({ openNote }) => {
  const { page, title } = await openNote('# Heat');
  const english = tableOf('en');
  const wrong = new Set<string>();
  let own = english;
  const press = (key: string) =>
    page
      .getByRole('button', { name: own.get(key), exact: true })
      .first()
      .click();

  for (const language of languages) {
    const next = tableOf(language);
    const foreign = new Set([...english].filter(([key, text]) => next.get(key) !== text).map(([, text]) => text));
    for (const [, text] of next) foreign.delete(text);
    const look = async () => {
      for (const text of await shownTexts(page))
        if (foreign.has(text) || /^[a-z]+(_[a-z]+)+$/.test(text)) wrong.add(`${language}: ${text}`);
    };
    await press('settings');
    await press('language_and_region');
    // The open dialog changes at once.
    await page.getByRole('dialog').getByRole('combobox').press('Enter');
    await page.keyboard.press('ArrowDown');
    await page.keyboard.press('Enter');
    own = next;
    await page.getByRole('heading', { name: own.get('language_and_region') }).waitFor();
    await look();
    await page.keyboard.press('Escape');
    await press('share');
    await page.getByPlaceholder(own.get('navbar_sharing.input_new_collaborators_email') ?? '').waitFor();
    await look();
    await page.keyboard.press('Escape');
    await page.getByRole('link', { name: `${title}.note` }).hover();
    await page.getByRole('button', { name: `More actions for ${title}` }).click();
    await page.getByRole('menuitem', { name: own.get('delete') }).waitFor();
    await look();
    await page.keyboard.press('Escape');
  }
  expect([...wrong]).toEqual([]);
  await page.reload();
  await page.getByRole('button', { name: own.get('share') }).waitFor();
}, 240_000);
