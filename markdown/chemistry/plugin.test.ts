import { expect, test, vi } from 'vitest';
import { QuenloMarkdownModel } from '../engine/model';
import type { MarkdownToHtmlOptions } from '../engine/options';

const drawing = /<svg id="smiles-.*?<\/svg>/gs;
const render = (text: string, options: MarkdownToHtmlOptions = {}) => QuenloMarkdownModel.markdownToHTML(text, options);
/** With "⌬" for each drawing, so that a case shows all of its HTML. */
const rendered = (text: string, options?: MarkdownToHtmlOptions) => render(text, options).replace(drawing, '⌬').trim();
const withSource = { outMath: { include_smiles: true } };
const error = (message: string) =>
  `<span class="smiles-error" style="background-color: yellow; color: red;">SyntaxError: ${message}</span>`;

test.each`
  text                                    | options                                               | html
  ${'```smiles\nC C\n O\n```'}            | ${withSource}                                         | ${'<div><div class="smiles"><smiles style="display: none;">CCO</smiles>⌬</div></div>'}
  ${'````smiles\nC\n```\nC'}              | ${{}}                                                 | ${'or end of input but "`" found.</span></div></div>'}
  ${'```smiles\nC'}                       | ${{ maxWidth: '100%' }}                               | ${'<div><div class="smiles" style=" max-width: 100%; overflow-x: auto;">⌬</div></div>'}
  ${'> ```smiles\n> CC\n> O\n> ```'}      | ${withSource}                                         | ${'<smiles style="display: none;">CCO</smiles>⌬</div></div></blockquote>'}
  ${'- a\n\n  ```smiles\n  CC\nb'}        | ${withSource}                                         | ${'<smiles style="display: none;">CC</smiles>⌬'}
  ${'```smiles\n \n\n```'}                | ${{}}                                                 | ${''}
  ${'``` smiles\nC\n```'}                 | ${{}}                                                 | ${'<pre'}
  ${'```smiles \nC\n```'}                 | ${{}}                                                 | ${'<pre'}
  ${'~~~smiles\nC\n~~~'}                  | ${{}}                                                 | ${'<pre'}
  ${'a <smiles id="x"> C\tC </smiles> b'} | ${withSource}                                         | ${'a <div class="smiles-inline" style="display: inline-block;"><smiles style="display: none;">CC</smiles>⌬</div> b'}
  ${'<smiles>C</smiles>'}                 | ${{ maxWidth: '9px' }}                                | ${'<div class="smiles-inline" style="display: inline-block; max-width: 9px; overflow-x: auto;">⌬</div>'}
  ${'a <smiles></smiles> b <smiles>C'}    | ${{}}                                                 | ${'a  b &lt;smiles&gt;C'}
  ${'```smiles\nC\n```'}                  | ${{ outMath: { include_svg: false } }}                | ${'<div><div class="smiles"></div></div>'}
  ${'```smiles\nC\n```'}                  | ${{ forDocx: true, outMath: { include_svg: false } }} | ${'<div><div class="smiles"><img class="imgSvg" src="data:image/svg+xml;base64,'}
  ${'```smiles\nC==C\n```'}               | ${{ forDocx: true }}                                  | ${`<div><div class="smiles">${error('The parser encountered a bond repetition.')}</div></div>`}
`('$text', ({ text, options, html }) => {
  vi.spyOn(console, 'error').mockReturnValue();
  if (html) expect(rendered(text, options)).toContain(html);
  else expect(rendered(text, options)).toBe('');
});

test('a block carries its lines', () => {
  const line = (startLine: number) => rendered('a\n\n\n```smiles\nC\n```', { lineNumbering: true, startLine }).split('\n').pop();
  expect(line(10)).toBe(
    '<div  class="preview-paragraph-13 preview-line 13 14 15" data_line_start="13" data_line_end="15" data_line="13,16" count_line="3"><div class="smiles">⌬</div></div>',
  );
});

test('no text gets out of the elements that hold it', () => {
  const log = vi.spyOn(console, 'error').mockReturnValue().mockClear();
  const attack = '</smiles><img/src=x/onerror=alert(1)>';
  const html = render(`\`\`\`smiles\n${attack}\n\`\`\`\n\n<smiles><img/src=x></smiles>`, {
    ...withSource,
    htmlTags: true,
    htmlSanitize: false,
  });
  expect(html).toContain('<smiles style="display: none;">&lt;/smiles&gt;&lt;img/src=x/onerror=alert(1)&gt;</smiles>');
  expect(html).toContain('but "&lt;" found.');
  expect(html).not.toContain('<img');
  expect(log).toHaveBeenCalledTimes(2);
});

test('a molecule keeps its id while the rest of the document is written, and shares it with no other', () => {
  const ids = (text: string, options = {}) =>
    [...render(text, { lineNumbering: true, ...options }).matchAll(/<svg id="([^"]+)/g)].map(([, id]) => id);
  const molecules = '<smiles>CCO</smiles> <smiles>CCO</smiles>\n\n```smiles\nCC\n```';
  const before = ids(molecules);
  expect(new Set(before).size).toBe(3);
  expect(ids(`<smiles>N</smiles>\n\n${molecules}`).slice(1)).toEqual(before);
  const alone = ids('```smiles\nCC\n```', { renderElement: { startLine: 2 } });
  expect(before).not.toContain(alone[0]);
});
