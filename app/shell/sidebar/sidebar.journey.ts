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
