import { expect } from 'vitest';
import { editorOf, previewOf, typeAtEnd } from '../../../e2e/browser';
import { test } from '../../../e2e/journey';

test('an article is saved when its writer says so, with its text as it is shown', async ({ platform, browser, ann }) => {
  const fields = { title: 'On sets', authors: '@ann', description: '', article_type: 'review', image_url: '', status: 'draft' };
  const { article } = (await ann.ask('POST', '/parlith/v1/articles', { ...fields, qmd: 'A set $A$.', html: '' })).body;
  const stored = async () => (await ann.ask('GET', `/parlith/v1/articles/${article.public_id}`)).body.article;
  const page = await browser.visit(ann.cookies);
  const questions: string[] = [];
  page.on('dialog', (dialog) => {
    questions.push(dialog.message());
    return dialog.accept();
  });
  const published: string[] = [];
  page.on('request', (request) => {
    if (request.method() === 'PATCH') published.push(request.postDataJSON().html);
  });
  await page.goto(`${platform.address}/ann/articles/${article.public_id}/edit`);
  await previewOf(page).getByText('A set').waitFor();

  // The key follows the last letter at once, before the preview has it.
  await typeAtEnd(page, ' It has elements.');
  await page.keyboard.press('Control+s');
  await expect.poll(async () => (await stored()).qmd_content, { timeout: 10_000 }).toBe('A set $A$. It has elements.');
  await expect.poll(() => published).toEqual([expect.stringContaining('It has elements.')]);

  await page.getByText('title: On sets').click();
  await page.keyboard.press('End');
  await page.keyboard.type(', again');
  await page.getByText('Notes', { exact: true }).click();
  await page.getByText('Welcome to Kivo').click();
  await editorOf(page).getByText('What a Note Can Do').waitFor();
  expect(questions).toEqual(['There are unsaved changes in the Article that will be lost.\nDo you want to save them?']);
  expect((await stored()).title).toBe('On sets, again');
  expect(browser.problems).toEqual([]);
});
