// @vitest-environment jsdom
import { i18nReady } from 'locales';
import { beforeAll, expect, test } from 'vitest';
import { testRoot } from '../../root/test-root';
import { type SettingsOption, settingsSections } from './options';

beforeAll(() => i18nReady);
const options = Object.entries(settingsSections).flatMap(([page, sections]) =>
  sections.flatMap((section) => section.options.map((option): [string, SettingsOption] => [`${page}: ${option.label()}`, option])),
);

test.each(options)('%s shows what was chosen, also after a reload', async (_name, option) => {
  const { root } = testRoot();
  if (option.kind === 'switch') {
    const before = option.isOn(root);
    option.change(root, !before);
    expect([option.isOn(root), option.isOn(testRoot().root)]).toEqual([!before, !before]);
  } else if (option.kind === 'number') {
    option.change(root, option.max);
    expect([option.value(root), option.value(testRoot().root)]).toEqual([option.max, option.max]);
  } else {
    const choices = option.choices(root).map(({ value }) => value);
    expect(choices).toContain(option.value(root));
    option.change(root, choices.at(-1) as never);
    await expect.poll(() => option.value(root)).toBe(choices.at(-1));
    expect(option.value(testRoot().root)).toBe(choices.at(-1));
  }
});
