import { expect, test } from 'vitest';
import { type DrawingOptions, drawSvgSync } from './draw-svg';
import { getScale, setFontSize } from './options';

const head = (options: DrawingOptions, sizeAttributes = false) => /<svg.*?>/.exec(drawSvgSync('CCO', 'x', options, sizeAttributes))?.[0];

test.each`
  options                      | tag
  ${{}}                        | ${'<svg id="smiles-x" xmlns="http://www.w3.org/2000/svg" viewBox="0 0 139 57.75" style="width: 138.56px; height: 57.75px; overflow: visible;">'}
  ${{ isTesting: true }}       | ${'viewBox="0 0 139 57.75" style="width: 138.56px; overflow: visible;">'}
  ${{ stretch: true }}         | ${'viewBox="0 0 139 57.75" style="overflow: visible;">'}
  ${{ autoScale: true }}       | ${'viewBox="0 0 66 27.5" style="width: 138.56px; height: 57.75px; overflow: visible;">'}
  ${{ scale: 2, fontSize: 7 }} | ${'viewBox="0 0 69 28.88" style="width: 138.56px; height: 57.75px; overflow: visible;">'}
`('$options', ({ options, tag }) => {
  const rounded = head(options)?.replace(/\d+\.\d+/g, (number) => String(Number(Number(number).toFixed(2))));
  expect(rounded).toContain(tag);
});

test('slides get the size as attributes too', () => {
  const [, width, height] =
    /style="width: ([\d.]+)px; height: ([\d.]+)px; overflow: visible;" width="\1" height="\2">/.exec(head({}, true) ?? '') ?? [];
  expect([Number(width) > 100, Number(height) > 50]).toEqual([true, true]);
});

test.each`
  theme      | options                                             | carbon            | oxygen
  ${'light'} | ${{}}                                               | ${'currentColor'} | ${'currentColor'}
  ${'light'} | ${{ useCurrentColor: false }}                       | ${'#222'}         | ${'#222'}
  ${'dark'}  | ${{ useCurrentColor: false }}                       | ${'#fff'}         | ${'#fff'}
  ${'dark'}  | ${{ disableColors: false }}                         | ${'currentColor'} | ${'#e74c3c'}
  ${'light'} | ${{ disableColors: false, useCurrentColor: false }} | ${'#222'}         | ${'#e74c3c'}
  ${'dark'}  | ${{ themes: { dark: { C: '#123456' } } }}           | ${'#123456'}      | ${'#e74c3c'}
`('colours of the $theme theme with $options', ({ theme, options, carbon, oxygen }) => {
  const markup = drawSvgSync('CO', 'x', { theme, ...options });
  const stops = [...markup.matchAll(/stop-color="([^"]+)"/g)].map(([, color]) => color);
  expect(new Set(stops)).toEqual(new Set([carbon, oxygen]));
});

test('sizes follow the font', () => {
  expect(getScale(18.7)).toBeCloseTo(2.805);
  expect(setFontSize(0, { padding: 1 })).toEqual({ padding: 1 });
  const sizes = {
    bondThickness: 1.26,
    bondLength: 31.5,
    bondSpacing: 5.67,
    fontSizeLarge: 10.5,
    fontSizeSmall: 6.3,
    fontSizeSmallPx: 8.4,
    padding: 10.5,
  };
  const given: Record<string, unknown> = { ...setFontSize(14, {}) };
  for (const [name, size] of Object.entries(sizes)) expect(given[name], name).toBeCloseTo(size);
});

test('a remembered drawing is the same as a new one, apart from its id', () => {
  const first = drawSvgSync('CC(=O)O', 'one');
  expect(drawSvgSync('CC(=O)O', 'two')).toBe(
    first
      .replaceAll('one"', 'two"')
      .replaceAll('one ', 'two ')
      .replaceAll('one-', 'two-')
      .replaceAll("one'", "two'")
      .replaceAll('one)', 'two)'),
  );
  expect(drawSvgSync('CC(=O)O', '')).toContain('id="line-0"');
});
