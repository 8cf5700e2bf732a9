import { expect, test } from 'vitest';
import { rendered } from '../../testing/render';
import { emojiIcons } from './emoji-icons';
import { findIcon } from './find-icon';
import { squaredIcons } from './squared-icons';
import { unicodeIcons } from './unicode-icons';

test('the tables are whole', () => {
  expect([unicodeIcons.length, squaredIcons.length, emojiIcons.length]).toEqual([377, 10, 1480]);
  expect(emojiIcons.filter(({ textOnly }) => textOnly)).toHaveLength(104);
  expect([emojiIcons[0].name, emojiIcons.at(-1)?.name]).toEqual(['100', 'zimbabwe']);
  const widths = unicodeIcons.map(({ width }) => width);
  expect(['+0.5ex', '+0.3ex', '+0.6ex', '+0.8ex', '+1ex'].map((width) => widths.filter((w) => w === width).length)).toEqual([
    283, 11, 81, 1, 1,
  ]);
  expect(unicodeIcons.find(({ name }) => name === 'multiplication_sign')).toEqual({
    ...{ symbol: '×', unicodeHex: 'D7', code: 215, alias: 'times', name: 'multiplication_sign' },
    ...{ tags: ['color_times'], nameUnicode: 'MULTIPLICATION SIGN', width: '+0.5ex' },
  });
  expect(unicodeIcons.filter(({ tags }) => tags.length === 0)).toHaveLength(47);
});

test.each`
  argument                       | shows
  ${'sun'}                       | ${'☼'}
  ${'lower_right_shadow_square'} | ${'❏'}
  ${'star red'}                  | ${'☆ red'}
  ${'star color=#ff0000 x'}      | ${'☆ #ff0000'}
  ${'star dark red'}             | ${'☆ dark red'}
  ${'red_star color=blue'}       | ${'★ red'}
  ${'white_star'}                | ${'☆'}
  ${'color=red'}                 | ${'? color=red'}
  ${'blue_squared_one'}          | ${'[1] blue'}
  ${'squared_key'}               | ${'⚿'}
  ${'copyright'}                 | ${'©'}
  ${'smile emoji'}               | ${'😄'}
  ${'emoji smile red'}           | ${'? smile red'}
  ${'red_fa_command'}            | ${'⌘ red'}
`('$argument shows $shows', ({ argument, shows }) => {
  const { icon, name, color, isSquared } = findIcon(argument);
  const symbol = icon && (isSquared ? `[${icon.symbol}]` : icon.symbol);
  expect([symbol ?? `? ${name}`, color].filter(Boolean).join(' ')).toBe(shows);
});

test('a formula shows only what it can draw', () => {
  expect(findIcon('blonde_woman').icon).toMatchObject({ textOnly: true });
  expect([findIcon('blonde_woman', true).icon, findIcon('fa_command', true).icon]).toEqual([null, null]);
});

test('in text', () => {
  expect(rendered('\\icon{times}} \\icon{} \\icon{emoji}')).toContain('<span>×</span>}  ');
  expect(rendered('\\icon{<b>}')).toContain("The icon name &quot;&lt;b&gt;&quot; can't be found.");
});
