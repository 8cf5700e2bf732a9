import { expect, test } from 'vitest';
import { QuenloMarkdownModel } from '../model';

/** Rendered lines as "kind level padding/line-height(...)", the raised end of a line as "^". */
const lines = (text: string): string =>
  QuenloMarkdownModel.markdownToHTML(text, { renderElement: { inLine: true } })
    .replace(/<span style="height: (\d+)px; display: inline-block;">&#8203;<\/span>/g, '^$1')
    .replace(/<span data-underline-level="(\d)" data-underline-type="(\w+)" style="([^"]*)">/g, (_tag, level, kind, style) => {
      const [, padding = ''] = /padding-bottom: (\d+)px/.exec(style) ?? [];
      const [, height = ''] = /line-height: (\d+)px/.exec(style) ?? [];
      return `${kind} ${[level, padding, height].filter(Boolean).join(' ')}(`;
    })
    .replaceAll('</span>', ')');

test.each`
  text                                   | drawn
  ${'\\underline{x}'}                    | ${'underline 1(x)'}
  ${'\\uline {x *y*}'}                   | ${'underline 1(x <em>y</em>)'}
  ${'\\uuline{x}'}                       | ${'uuline 2 3(uuline 1(x))'}
  ${'\\underline{\\underline{x}}'}       | ${'underline 2 3(underline 1(x))'}
  ${'\\underline{\\uuline{x}}'}          | ${'underline 2 6(uuline 2 3(uuline 1(x)))'}
  ${'\\uline{\\uline{\\dotuline{x}}} y'} | ${'underline 3 6 33(underline 2 3(dotuline 1(x)))^33 y'}
  ${'\\underline{\\textbf{\\uline{x}}}'} | ${'underline 1(<strong>underline 1(x)</strong>)'}
  ${'\\underline x \\underline{y'}       | ${'\\underline x \\underline{y'}
`('$text', ({ text, drawn }) => expect(lines(text)).toBe(drawn));

test('each kind has its own line', () => {
  const html = QuenloMarkdownModel.markdownToHTML('\\underline{a}\\uwave{b}\\dashuline{c}\\sout{d}\\xout{e}');
  expect(Array.from(html.matchAll(/style="([^"]*)"/g), ([, style]) => style)).toEqual([
    'border-bottom: 1px solid;background-position: 0 -1px;',
    'text-decoration: underline; text-decoration-style: wavy;',
    'background-position: bottom; background-size: 12px 1px; background-repeat: repeat-x; background-image: radial-gradient(circle, currentcolor 3px, transparent 1px);',
    'text-decoration: line-through; text-decoration-thickness: from-font;',
    'background: repeating-linear-gradient(-60deg, currentcolor, currentcolor, transparent 1px, transparent 6px);',
  ]);
});
