import { i18nReady } from 'locales';
import { beforeAll, expect, test } from 'vitest';
import { timeAgoOrDate } from './relative-time';

beforeAll(() => i18nReady);

const now = Date.parse('2026-03-10T12:00:00Z');
test.each`
  saved                     | shows
  ${'2026-03-10T11:59:01Z'} | ${'just now'}
  ${'2026-03-10T12:05:00Z'} | ${'just now'}
  ${'2026-03-10T11:59:00Z'} | ${'1 minute ago'}
  ${'2026-03-10T09:59:00Z'} | ${'2 hours ago'}
  ${'2026-03-03T12:00:01Z'} | ${'6 days ago'}
  ${'2026-03-03T12:00:00Z'} | ${'March 3, 2026'}
`('saved at $saved: $shows', ({ saved, shows }) => {
  expect(timeAgoOrDate(new Date(saved), now, 'en')).toBe(shows);
});
