import { expect, test } from 'vitest';
import { QuenloMarkdownModel } from '../../engine/model';
import { rendered } from '../../testing/render';

/**
 * Notes in short: their marks [1] in the text, then behind "|" each item with its id, its number where it gives one ("-" when it
 * shows none), its text and the references that it leads back to.
 */
const shown = (text: string, options = {}) =>
  rendered(text, options)
    .replace(/<sup class="footnote-ref">(?:<a href="#fn(\d+)"[^>]*>)?(.*?)(?:<\/a>)?<\/sup>/g, (_, id, mark) =>
      id ? `${mark}${id}` : mark,
    )
    .replace(/<hr class="footnotes-sep">/, '|')
    .replace(/<li id="fn(\d+)" class="footnote-item"(?: value="([^"]*)")?[^>]*>/g, (_, id, value) => ` ${id}${value ? `=${value}` : ''}:`)
    .replace(/<ol class="footnotes-list"[^>]*>/g, '(')
    .replace(/<\/ol>/g, ')')
    .replace(/ <a href="#fnref([\d:]+)" class="footnote-backref">.*?<\/a>/g, '^$1')
    .replace(/<span class="math-\w+[^>]*>∎<\/span>/g, '∎')
    .replace(/<\/div>(?=<div>)/g, '/')
    .replace(/<br>/g, '↵')
    .replace(/<\/?(?:div|li|section|span)[^>]*>/g, '')
    .replace(/\( /g, '(');

// "[1]2" is the mark 1, which leads to item 2.
test.each`
  text                                                                       | shows
  ${'a\\footnote{x $y$} b\\footnote {z}'}                                    | ${'a[1]1 b[2]2|(1:x ∎^1 2:z^2)'}
  ${'\\footnote[5]{a}\\footnote{b}\\footnote[]{c}\\footnote[007]{d}'}        | ${'[5]1[1]2[2]3[7]4|(1=5:a^1 2=1:b^2 3:c^3 4=007:d^4)'}
  ${'\\footnotemark\\footnote{a}'}                                           | ${'[1][2]2|(2=2:a^2)'}
  ${'a\\footnotemark b\\footnotetext{c}'}                                    | ${'a[1]2b|(2=1:c^1)'}
  ${'a\\footnotemark[1] b'}                                                  | ${'a[1] b'}
  ${'\\footnotemark[2]\\footnotemark\\footnotetext[2]{a}\\footnotemark'}     | ${'[2]3[1][2]|(3=2:a^1)'}
  ${'\\footnotemark\\footnotemark\\footnotetext{a}\\footnotetext{b}'}        | ${'[1][2]3|(3=2:a^2 4=2:b)'}
  ${'\\footnotetext{a}b\\footnote{c}\\blfootnotetext{d}'}                    | ${'b[1]2|(1:a)(2=1:c^2)(3:d)'}
  ${'\\footnote{a\\footnote{b}}'}                                            | ${'[2]2|(1:b^1 2:a[1]1^2)'}
  ${'a[^x] b\\footnote{c} d^[e]\n\n[^x]\n\n[^x]: *f*\n\n[^y]: g'}            | ${'a[2]2 b[1]1 d[3]3/[2:1]2|(1:c^1 2:<em>f</em>^2^2:1 3:e^3)'}
  ${'\\footnote[ 3 ]{a} \\footnote[x]{b} \\footnotes{c} \\footnote{d'}       | ${'\\footnote[ 3 ]{a} \\footnote[x]{b} \\footnotes{c} \\footnote{d'}
  ${'a\n\\footnote{b}\nc\n\\footnotetext{d}\ne\\footnotetext{f}\ng'}         | ${'a [1]1 c e g|(1:b^1 2=1:d 3=1:f)'}
  ${'a\nb \\footnote{c\n\n- d\n- e\n} f\ng\\footnote{h}\n\ni'}               | ${'a↵b [1]1 f↵g[2]2/i|(1:c<ul>de</ul>^1 2:h^2)'}
  ${'a\\footnotemark\n\n\\footnotetext{b\n\nc}\n\n\\blfootnotetext{d\n\ne}'} | ${'a[1]2|(2=1:b/c^1)(3:d/e)'}
  ${'a \\footnote{b\nc} **d\n\\footnote{e}** `\\footnote{`\n\nf}'}           | ${'a [1]1 <strong>d [2]2</strong> <code>\\footnote{</code>/f}|(1:b↵c^1 2:e^2)'}
`('$text', ({ text, shows }) => expect(shown(text)).toBe(shows));

test('notes in lists, theorems and tables are numbered with all others', () => {
  const text = [
    'a\\footnote{1}',
    '\\begin{itemize}\n\\item b\\footnote{2}\n\\item `c`\\footnote{3}\n\\item[c\\footnote{0}]\n\\end{itemize}',
    '\\begin{proof}d\\footnote{4\n\n5}\\end{proof}',
    '\\begin{tabular}{c}e\\footnote{6}\\end{tabular}',
  ].join('\n\n');
  expect(shown(text)).toMatch(/\|\(1:0\^1 2:1\^2 3:2\^3 4:3\^4 5:4\/5\^5 6:6\^6\)$/);
});

test('the list and the references have the markup that style sheets know', () => {
  expect(QuenloMarkdownModel.markdownToHTML('\\footnotetext{a}b\\footnote{c}')).toBe(
    `<div>b<sup class="footnote-ref"><a href="#fn2" id="fnref2">[1]</a></sup></div>
<hr class="footnotes-sep">
<section class="footnotes" style="margin-bottom: 1em;">
<ol class="footnotes-list" style="padding-left: 20px; margin-bottom: 0;">
<li id="fn1" class="footnote-item" style="list-style-type: none;"><div>a</div>
</li>
</ol>
<ol class="footnotes-list" style="margin-bottom: 0;">
<li id="fn2" class="footnote-item" value="1"><div>c <a href="#fnref2" class="footnote-backref">\u21a9\ufe0e</a></div>
</li>
</ol>
</section>
`,
  );
  expect(rendered('a\n\n[^b]: c', { isDisableFootnotes: true })).not.toContain('section');
});
