import type { Page } from 'playwright-core';
import { expect } from 'vitest';
import { editorOf } from '../../../e2e/browser';
import { test } from '../../../e2e/journey';
import { share, signUp } from '../../../e2e/platform';

const revisions = (page: Page) => page.getByRole('complementary', { name: 'Version History' }).locator('button[aria-current]');
const marks = (page: Page) =>
  page.locator('.diff').evaluateAll((all) => all.map(({ tagName, textContent }) => `${tagName} ${textContent}`));

test('an older version is looked at, named and restored, and everybody sees it', { timeout: 120_000 }, async ({
  platform,
  browser,
  ann,
  openNote,
}) => {
  const bob = await signUp(platform.address, 'bob');
  const { page, uuid } = await openNote('One.\r\nTwo.');
  await share(platform.address, ann, bob, uuid);
  await bob.ask('PATCH', `/v2/notes/${uuid}/content`, { content: 'One.\nTwo.\nThree.' });
  await ann.ask('PATCH', `/v2/notes/${uuid}/content`, { content: 'One.\nThree.' });
  const [reader, writer] = [await browser.visit(bob.cookies), await browser.visit(bob.cookies)];
  await reader.goto(`${platform.address}/ann/notes/${uuid}/versions`);
  await writer.goto(`${platform.address}/ann/notes/${uuid}/edit`);
  await editorOf(writer).getByText('Three.').waitFor();

  await page.getByRole('button', { name: 'Version History' }).click();
  await expect.poll(() => marks(page)).toEqual(['DEL Two.', 'DEL ↵']);
  await revisions(page).nth(1).click();
  await expect.poll(() => marks(page)).toEqual(['INS ↵', 'INS Three.']);
  await revisions(page).nth(2).click();
  await expect.poll(() => editorOf(page).innerText()).toBe('One.\nTwo.');
  expect(await marks(page)).toEqual([]);

  await page.getByRole('button', { name: 'More actions' }).click();
  await page.getByText('Name this Version').click();
  const name = page.getByRole('dialog').getByRole('textbox');
  await name.pressSequentially(' first ');
  await name.press('Enter');
  await page.getByText('Revision name contains leading or trailing whitespaces.').waitFor();
  await name.fill('first');
  await name.press('Enter');
  for (const each of [page, reader]) await revisions(each).nth(2).getByText('first').waitFor();

  await page.getByRole('button', { name: 'Restore Version' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Restore' }).click();
  for (const each of [page, writer]) await expect.poll(() => editorOf(each).innerText()).toBe('One.\nTwo.');
  await expect.poll(() => revisions(reader).count()).toBe(4);
  expect(browser.problems).toEqual([]);
});
