import { expect, test } from 'vitest';
import { rendered } from '../../testing/render';

const abstract = (...paragraphs: string[]) =>
  `<div class="abstract"><h4 id="abstract_head" class="abstract_head">Abstract</h4>${paragraphs.map((text) => `<p>${text}</p>`).join('')}</div>`;

test.each`
  text                                                          | html
  ${'\\begin{abstract}\na *b*\n\\end{abstract}'}                | ${abstract('a <em>b</em>')}
  ${'\\begin{abstract} a\nb\n\n c\n\\end{abstract}'}            | ${abstract('a b', 'c')}
  ${'x\\begin{abstract}\na\nb\\end{abstract} y'}                | ${`<div>x</div>${abstract('a b')} y`}
  ${'x\n\\begin{abstract}\na\n\\end{abstract}'}                 | ${`<div>x</div>${abstract('a')}`}
  ${'\\begin{abstract}a\\end{abstract}'}                        | ${'<div>\\begin{abstract}a\\end{abstract}</div>'}
  ${'\\begin{abstract}\n\\begin{abstract}\na\n\\end{abstract}'} | ${`<div>\\begin{abstract}</div>${abstract('a')}`}
  ${'a\n\\newpage\nb \\clearpage{} c'}                          | ${'<div>a</div><div>b {} c</div>'}
  ${'\\newpage[4]'}                                             | ${'<div>[4]</div>'}
  ${'\\author{A \\\\ B\nC \\and *D*}'}                          | ${'<div><div class="author">          <p><span>A</span><span>B C</span></p><p><span><em>D</em></span></p>        </div></div>'}
  ${'\\author{A \\\\}'}                                         | ${'<div><div class="author">          <p><span>A</span><span></span></p>        </div></div>'}
  ${'\\author{A'}                                               | ${'<div>\\author{A</div>'}
`('$text', ({ text, html }) => expect(rendered(text)).toBe(html));

test('page breaks can be seen', () => {
  expect(rendered('\\pagebreak', { showPageBreaks: true })).toBe(
    '<div><div class="page-break d-flex"><hr /><span>Page Break</span><hr /></div></div>',
  );
});

test('spans at the start of a line leave the rest of it a heading', () => {
  expect(rendered('<span class="a">1</span> <span class="b"></span>\\section{A}\ntext', { htmlTags: true })).toMatch(
    /^<span class="a">1<\/span> <span class="b"><\/span><h2 .*>A<\/h2><div>text<\/div>$/,
  );
  expect(rendered('<span>a</span> b', { htmlTags: true })).toBe('<div><span>a</span> b</div>');
});
