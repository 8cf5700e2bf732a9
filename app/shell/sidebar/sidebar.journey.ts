import { expect } from 'vitest';
import { test } from '../../../e2e/journey';

test('a phone on its side reaches the settings', async ({ openNote }) => {
  const { page } = await openNote('text', { viewport: { width: 844, height: 390 } });
  const tabs = page.getByRole('navigation', { name: 'Main' });
  const settings = tabs.getByRole('button', { name: 'Settings' });
  await tabs.hover();
  await page.mouse.wheel(0, 300);
  const lowerEdge = () => settings.evaluate((button) => button.getBoundingClientRect().bottom);
  await expect.poll(lowerEdge).toBeLessThanOrEqual(390);
});

test('the way back from a page of the settings leads to their list on a phone', async ({ openNote }) => {
  const { page } = await openNote('text', { viewport: { width: 390, height: 844 } });
  await page.getByRole('button', { name: 'Notes', exact: true }).click();
  const tabs = page.getByRole('navigation', { name: 'Main' });
  await tabs.getByRole('button', { name: 'Home' }).click();
  await tabs.getByRole('button', { name: 'Settings' }).click();
  await page.getByRole('button', { name: 'Export Settings' }).click();
  await page.getByRole('heading', { name: 'Export Settings' }).waitFor();
  await page.goBack();
  await page.getByRole('button', { name: 'Sign Out' }).waitFor();
});
