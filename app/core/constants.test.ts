import { i18nReady } from 'locales';
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { DOCX_LANGUAGES, defaultNoteTitlePattern, thumbnailSize } from './constants';

beforeAll(() => i18nReady);
afterEach(() => {
  vi.unstubAllGlobals();
  vi.resetModules();
});

test.each`
  height   | width   | thumbnail
  ${768}   | ${1024} | ${[288, 384]}
  ${1000}  | ${1000} | ${[384, 384]}
  ${1000}  | ${3}    | ${[384, 1]}
  ${100.7} | ${50.2} | ${[100, 50]}
`('the thumbnail of $height by $width', ({ height, width, thumbnail }) => {
  expect(Object.values(thumbnailSize(height, width))).toEqual(thumbnail);
});

test('a default title is the word alone, or with a number', () => {
  const titles = ['untitled document 12', 'Untitled document', 'Untitled document12', 'Untitled document 1a', 'My untitled document'];
  expect(titles.filter((title) => defaultNoteTitlePattern().test(title))).toEqual(titles.slice(0, 2));
});

test('the languages of a Word document', () => {
  expect(DOCX_LANGUAGES).toHaveLength(70);
  expect(DOCX_LANGUAGES.filter((name) => name !== name.trim() || /[,\n]/.test(name))).toEqual([]);
});

const chrome = 'Mozilla/5.0 (X11; Linux x86_64) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/120 Safari/537.36';
const safari = 'Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15) AppleWebKit/605 (KHTML, like Gecko) Version/17 Safari/605';
test.each`
  device                | navigator                                                                          | is
  ${'a Linux browser'}  | ${{ userAgent: chrome, platform: 'Linux x86_64', maxTouchPoints: 0 }}              | ${[]}
  ${'a Mac'}            | ${{ userAgent: safari, platform: 'MacIntel', maxTouchPoints: 0 }}                  | ${['IS_MAC', 'IS_SAFARI']}
  ${'an iPad'}          | ${{ userAgent: safari, platform: 'MacIntel', maxTouchPoints: 5 }}                  | ${['IS_IOS', 'IS_MAC', 'IS_MOBILE', 'IS_SAFARI', 'IS_TOUCH_DEVICE']}
  ${'an Android phone'} | ${{ userAgent: `Android ${chrome}`, platform: 'Linux armv8l', maxTouchPoints: 5 }} | ${['IS_ANDROID', 'IS_MOBILE', 'IS_TOUCH_DEVICE']}
  ${'no browser'}       | ${undefined}                                                                       | ${[]}
`('$device', async ({ navigator, is }) => {
  vi.stubGlobal('navigator', navigator);
  const device = await import('./device');
  expect(
    Object.entries(device)
      .flatMap(([name, value]) => (value ? name : []))
      .sort(),
  ).toEqual(is);
});
