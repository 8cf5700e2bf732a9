import { expect } from 'vitest';
import { editorOf, previewOf, typeAtEnd } from './browser';
import { test } from './journey';
import { signUp } from './platform';

test('from sign-up to the second browser', async ({ platform, browser }) => {
  const page = await browser.visit();
  await page.goto(platform.address);
  await page.getByLabel(/user ?name/i).fill('ann');
  await page.getByLabel(/e-?mail/i).fill('ann@example.org');
  await page
    .getByLabel(/password/i)
    .first()
    .fill('long-secret');
  await page.getByRole('button', { name: /sign up|create/i }).click();

  await page.waitForURL(/\/home/);
  // The closed sidebar has it too.
  await page
    .getByText(/^Welcome/)
    .filter({ visible: true })
    .first()
    .click();
  await page.waitForURL(/\/ann\/notes\/.*\/edit/);
  await previewOf(page).locator('svg').first().waitFor();

  const saves: string[] = [];
  page.on('request', (request) => {
    if (request.method() === 'PATCH' && request.url().endsWith('/content')) saves.push(request.postDataJSON().content);
  });
  await typeAtEnd(page, '\n\n\\begin{equation}\\label{journey}\na^2 + b^2 = c^2\n\\end{equation}\n\nSee \\eqref{journey}, typed today.');
  await previewOf(page).getByText('typed today').waitFor();
  const number = await previewOf(page).locator('.equation-number').last().getAttribute('number');
  expect(Number(number)).toBeGreaterThan(0);
  expect(await previewOf(page).getByText('typed today').innerText()).toContain(`See (${number})`);
  await expect.poll(() => saves.at(-1)).toContain('typed today');
  await page
    .getByText(/^Saved/)
    .first()
    .waitFor();

  const second = await browser.visit(await page.context().cookies());
  await second.goto(page.url());
  await previewOf(second).getByText('typed today').waitFor();
  await typeAtEnd(page, ' And once more.');
  await previewOf(second).getByText('And once more.').waitFor();
  await expect.poll(() => editorOf(second).innerText()).toContain('And once more.');
  expect(browser.problems).toEqual([]);
});

test('a restart of the platform in the middle of typing loses nothing', async ({ platform, browser }) => {
  const bob = await signUp(platform.address, 'bob');
  const { uuid, slug } = (await bob.ask('GET', '/v2/notes')).body.notes[0];
  const page = await browser.visit(bob.cookies);
  await page.goto(`${platform.address}/bob/notes/${slug}/edit`);
  await previewOf(page).locator('svg').first().waitFor();
  await typeAtEnd(page, '\n\nFirst half');
  await platform.stop('SIGKILL');
  await page.keyboard.type(', second half.', { delay: 15 });
  await page.waitForTimeout(4000);

  const question = page.waitForEvent('dialog');
  page.reload().catch(() => {});
  expect((await question).type()).toBe('beforeunload');
  await (await question).dismiss();

  await platform.restart();
  const stored = async () => (await bob.ask('GET', `/v3/notes/${uuid}`)).body.content;
  await expect.poll(stored, { timeout: 45_000, interval: 500 }).toContain('First half, second half.');
  await page
    .getByText(/^Saved/)
    .first()
    .waitFor();
});
