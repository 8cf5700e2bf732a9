import { expect, test } from 'vitest';
import { QuenloMarkdownModel } from '../../engine/model';
import { buildParser } from '../../engine/pipeline';
import { rendered } from '../../testing/render';

/** Each half by its corner, behind the corner to which the line of the cell runs. */
function corners(box: string): string {
  const html = QuenloMarkdownModel.markdownToHTML(`\\begin{tabular}{c}${box}\\end{tabular}`);
  const halves = html.replace(/<span[^>]*>\s*<mjx-container[\s\S]*?<\/span>/g, '∎').matchAll(/diagonal-cell-(\w+)"[^>]*>(.*?)<\/div>/gs);
  const line = html.match(/linear-gradient\(to bottom (\w+)/)?.[1];
  return [line, ...Array.from(halves, ([, corner, text]) => `${corner}: ${text}`)].join(', ');
}

test.each`
  box                                         | shows
  ${'\\diagbox{Time}{Day}'}                   | ${'left, topRight: Day, bottomLeft: Time'}
  ${'\\diagbox[dir=NE]{A}{B}'}                | ${'right, topLeft: A, bottomRight: B'}
  ${'\\backslashbox{{A}}{\\textbf{B & C}}'}   | ${'left, topRight: <strong>B &amp; C</strong>, bottomLeft: A'}
  ${'\\slashbox{A\\\\B}{$\\matrix{x\\\\y}$}'} | ${'right, topLeft: A<br>\nB, bottomRight: ∎'}
  ${'\\diagbox{A}'}                           | ${'left, topRight: , bottomLeft: A'}
`('$box', ({ box, shows }) => expect(corners(box)).toBe(shows));

test('the line is drawn by the cell that a box fills, else by the box', () => {
  const lineOf = (cell: string) =>
    QuenloMarkdownModel.markdownToHTML(`\\begin{tabular}{c}${cell}\\end{tabular}`).match(/<(\w+)[^>]*linear-gradient/)?.[1];
  expect([lineOf('\\diagbox{a}{b}'), lineOf('x \\diagbox{a}{b}')]).toEqual(['td', 'div']);
  expect(rendered('**x** and \\diagbox{a}{b}')).toMatch(/^<div><strong>x<\/strong> and <div class="diagonal-cell">/);
});

test('other programs find the texts of a half on its token', () => {
  const parser = buildParser({ outMath: { include_tsv: true } });
  const [inline] = parser.parseInline('\\diagbox{a}{b}', {});
  parser.renderer.render([inline], parser.options, {});
  expect(inline.children?.[0].children).toMatchObject([{ tsv: 'b' }, { tsv: 'a' }]);
});
