import { expect } from 'vitest';
import { editorOf, listed } from '../../e2e/browser';
import { test } from '../../e2e/journey';

test('a word is found above the list of notes, and every hit leads to its place', async ({ openNote }) => {
  const { page, title } = await openNote(`Étude 🙂 of harmonic sums.\n\n${'Filler.\n\n'.repeat(80)}The last sums & more.`);
  const box = page.getByPlaceholder('Search your content');
  await box.fill('sums');
  await page.getByRole('status').getByText('2 results in 1 file').waitFor();
  const marked = () => editorOf(page).locator('[style*="textHighlightColor"]').allInnerTexts();
  await page.getByRole('menuitem', { name: 'The last sums' }).click();
  await expect.poll(marked).toEqual(['sums']);
  await editorOf(page).getByText('The last').waitFor();
  await page.keyboard.press('ArrowUp');
  await editorOf(page).getByText('Étude').waitFor();
  await expect.poll(marked).toEqual(['sums']);
  // What is typed before a hit moves it.
  await editorOf(page).getByText('Étude').click();
  await page.keyboard.type('many ');
  await page.getByRole('menuitem', { name: 'The last sums' }).click();
  await expect.poll(marked).toEqual(['sums']);

  await box.fill('sums & more');
  await page.getByRole('menuitem', { name: 'The last sums' }).click();
  await page.waitForURL(/more/);
  await page.reload();
  await expect.poll(() => box.inputValue()).toBe('sums & more');
  await page.getByRole('button', { name: 'Clear', exact: true }).click();
  await listed(page, title).waitFor();
  await expect.poll(() => new URL(page.url()).search).toBe('');
});

test('the home page finds passages, corrects the query and comes back to its results', async ({ openNote, platform }) => {
  const { page, uuid } = await openNote('# 2. Kernels\n\nA telescope of $\\int_0^1 x\\,dx$.');
  const searches: string[] = [];
  page.on('request', (request) => {
    if (request.method() === 'POST' && request.url().endsWith('/v4/search')) searches.push(request.postDataJSON().query);
  });
  await page.goto(`${platform.address}/home`);
  const field = page.getByRole('combobox');
  await field.fill('teliscope');
  await field.press('Enter');
  await page.getByText('We were unable to find any relevant documents.').waitFor();
  await page.getByRole('button', { name: 'telescope', exact: true }).click();
  const passage = page.getByRole('listitem').filter({ hasText: 'A telescope of' });
  await passage.locator('svg, mjx-container').last().waitFor();

  await passage.getByRole('link', { name: '2. Kernels' }).click();
  await page.waitForURL(new RegExp(uuid));
  await editorOf(page).getByText('telescope').waitFor();
  await page.goBack();
  await passage.waitFor();
  expect(searches).toEqual(['teliscope', 'telescope']);
});

test('whoever comes back from a result finds the list where he left it', async ({ ann, browser, platform }) => {
  for (let number = 1; number <= 25; number++)
    await ann.write(`Pole ${number}`, `A pole of $f_{${number}}$.\n\n$$\n\\frac{1}{x-${number}}\n$$`);
  const page = await browser.visit(ann.cookies);
  await page.goto(`${platform.address}/home?q=pole`);
  const passage = page.getByRole('listitem').filter({ hasText: 'Pole 8.note' });
  await passage.scrollIntoViewIfNeeded();
  await passage.locator('svg, mjx-container').last().waitFor();
  const place = async () => Math.round((await passage.boundingBox())?.y ?? -1);
  const before = await place();
  await passage.getByRole('link').first().click();
  await editorOf(page).getByText('A pole of').waitFor();
  await page.goBack();
  await passage.locator('svg, mjx-container').last().waitFor();
  await expect.poll(place).toBe(before);
});

test('a finger opens the passage that it taps', async ({ openNote, platform }) => {
  const { page, uuid } = await openNote('A telescope of brass.', { viewport: { width: 390, height: 844 } });
  await page.addInitScript(() => Object.defineProperty(navigator, 'userAgent', { value: `${navigator.userAgent} Android` }));
  await page.goto(`${platform.address}/home?q=telescope`);
  await page.getByText('of brass').click();
  await page.waitForURL(new RegExp(uuid));
});
