import { expect, vi } from 'vitest';
import { test } from '../testing';

test('the page with the sales form exists once its addresses are known, and its script has no way to our cookies', async ({ platform }) => {
  const open = () => platform.http.inject({ method: 'GET', url: '/sales-form' });
  expect((await open()).statusCode).toBe(204);
  vi.stubEnv('SALES_FORM', 'https://crm.example/form?a="1"');
  expect((await open()).body).toContain('<iframe src="https://crm.example/form?a=&quot;1&quot;"');
  vi.stubEnv('SALES_FORM_SCRIPT', 'https://crm.example/loader.js');
  const { body, headers } = await open();
  expect(body).toContain('data-form="https://crm.example/form?a=&quot;1&quot;"');
  const sandbox = String(headers['content-security-policy']).split(';')[0];
  expect(sandbox).toMatch(/^sandbox /);
  expect(sandbox).not.toContain('allow-same-origin');
});
