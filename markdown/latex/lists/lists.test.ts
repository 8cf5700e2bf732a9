import { beforeEach, expect, test, vi } from 'vitest';
import { QuenloMarkdownModel } from '../../engine/model';
import { rendered } from '../../testing/render';

beforeEach(() => {
  vi.spyOn(console, 'log').mockImplementation(() => {});
});

/** Lists in short: (• a; 5= b;) with the kind of number before "(", "[ ]" round a label that the author gave, blocks as "/". */
const shown = (text: string, options = {}) =>
  rendered(text, options)
    .replace(/<span class="math-\w+[^>]*>∎<\/span>/g, '∎')
    .replace(/<li>(?=<ul)|(?<=<\/ul>)<\/li>/g, '')
    .replace(/<ol class="enumerate ([\w-]+)[^>]*>/g, '$1(')
    .replace(/<ul[^>]*>/g, '(')
    .replace(/<\/[uo]l>/g, ')')
    .replace(/<span class="li_level" data-custom-marker="true">(.*?)<\/span>/g, '[$1] ')
    .replace(/<span class="li_level">(.*?)<\/span>/g, '$1 ')
    .replace(/<li[^>]* value="(\d+)"[^>]*>/g, '$1= ')
    .replace(/<li[^>]*>/g, '')
    .replace(/<\/li>/g, ';')
    .replace(/<br>/g, '↵')
    .replace(/(<\/?div[^>]*>)+/g, '/')
    .replace(/ (?=;)/g, '')
    .trim();

const itemize = (body: string) => `\\begin{itemize}${body}\\end{itemize}`;
const enumerate = (body: string) => `\\begin{enumerate}${body}\\end{enumerate}`;
const deep = (environment: (body: string) => string, depth: number): string =>
  environment(`\n\\item a\n${depth > 1 ? deep(environment, depth - 1) : ''}\n`);

test.each`
  text                                                                                                                        | shows
  ${itemize('\\item a\\item\n  b\n  c\n\n\\item')}                                                                            | ${'(• a;• b↵c;• &nbsp;)'}
  ${deep(itemize, 5)}                                                                                                         | ${'(• a;(– a;(∗ a;(· a;(. a;)))))'}
  ${deep(enumerate, 5)}                                                                                                       | ${'decimal(a;lower-alpha(a;lower-roman(a;upper-alpha(a;decimal(a;)))))'}
  ${enumerate(`\\item a${itemize(`\\item b${enumerate('\\item c')}`)}\\item d`)}                                              | ${'decimal(a;(• b;lower-alpha(c;))d;)'}
  ${enumerate('\n\\setcounter{enumi}{4}\n\\item a\n\\item b')}                                                                | ${'decimal(5= a;b;)'}
  ${enumerate('\n\\item a\n\\setcounter{enumi}{x}\n\\item b')}                                                                | ${'decimal(a;1= b;)'}
  ${enumerate('\\item[(a)] a\\item[] b\\item [$x$] `c`')}                                                                     | ${'decimal([(a)] a;[] b;[∎] /<code>c</code>/;)'}
  ${itemize('\\item[{[1]}] a \\item[\\textbf{B}] b')}                                                                         | ${'([[1]] a;[<strong>B</strong>] b;)'}
  ${itemize('\n\\item `\\end{itemize} \\item` a\n```\n\\item\n```\n')}                                                        | ${/^\(• \/<code>\\end{itemize} \\item<\/code> a\/<pre><code class="hljs">\\item<\/code>/}
  ${itemize('\n\\item ```\n  x\n    \\item\n  ```\n\\item b\n')}                                                              | ${'(• <pre><code class="hljs">x  \\item</code></pre>;• b;)'}
  ${`${itemize('\\item a')}\n\n> \\begin{itemize}\n> \\item ~~~\n> x\n> ~~~\n> \\end{itemize}\n\n${itemize('\n\\item a\n')}`} | ${/<\/code><\/pre>;\)<\/blockquote>\(• a;\)$/}
  ${`- 1. ~~~\n     x\n     ~~~\n\n${itemize('\n\\item a\n')}`}                                                               | ${/\(• a;\)$/}
  ${itemize('\n\\item a\n~~~\n\\item\n~~~\n')}                                                                                | ${'(• /a/<pre><code class="hljs">\\item</code></pre>;)'}
  ${itemize('\\setlength{\\itemsep}{0pt}\n\\itemsep0em\\item a\\itemindent -1pt plus 2pt b')}                                 | ${'(• a b;)'}
  ${itemize(`[noitemsep, leftmargin = *]\n\\item a${itemize('[nosep]\\item b')}`)}                                            | ${'(• a;(– b;))'}
  ${itemize(`[x]\\item a\n${itemize('\\item b')}\nc $x$\n\\item d`)}                                                          | ${'([x]• a;(– b;)c ∎• d;)'}
  ${`We have: ${itemize('\\item a')} and ${enumerate('\n\\item b')}.`}                                                        | ${'/We have:/(• a;)/and/decimal(b;)/./'}
  ${`\\noindent${itemize('\\item a')}% done`}                                                                                 | ${'(• a;)'}
  ${'\\begin{itemize}\\item a\\end{enumerate}'}                                                                               | ${'(• a;)'}
  ${`> ${itemize('\\item a')}`}                                                                                               | ${'<blockquote>(• a;)</blockquote>'}
  ${itemize('\\item [a](b)\\item[a](b)')}                                                                                     | ${'(• <a href="b">a</a>;[a] (b);)'}
  ${'text \\item[T] a'}                                                                                                       | ${'/text T a;/'}
`('$text', ({ text, shows }) => {
  if (shows instanceof RegExp) expect(shown(text)).toMatch(shows);
  else expect(shown(text)).toBe(shows);
});

const star = '\\renewcommand{\\labelitemi}{$\\star$}';

test.each`
  text                                                                         | shows
  ${`${itemize('\\item a')}\n\n${star}\n${itemize('\\item b')}`}               | ${'(• a;)(∎ b;)'}
  ${`${itemize(`\n${star}\n\\item a`)}\n\n${itemize('\\item b')}`}             | ${'(• a;)(∎ b;)'}
  ${`text ${star}\n\n${itemize('\\item a')}`}                                  | ${'/text /(• a;)'}
  ${`${star} text\n\n${itemize('\\item a')}`}                                  | ${'/text/(∎ a;)'}
  ${`\\renewcommand\\labelenumi{(\\Roman{enumi}).}\n${enumerate('\\item a')}`} | ${'upper-roman(a;)'}
  ${`\\renewcommand{\\labelenumi}{\\Roman}\n${enumerate('\\item a')}`}         | ${'decimal(a;)'}
  ${`\\renewcommand{\\theenumi}{\\Roman{enumi}}\n${enumerate('\\item a')}`}    | ${'decimal(a;)'}
  ${`\\renewcommand{\\x}[1]{a\n#1} b \\renewcommand{\\y}{c`}                   | ${'/ b \\renewcommand{\\y}{c/'}
`('labels: $text', ({ text, shows }) => {
  expect(shown(text)).toBe(shows);
  // The next document has the usual ones.
  expect(shown(`${itemize('\\item a')}${enumerate('\\item b')}`)).toBe('/(• a;)decimal(b;)/');
});

test('the preview finds lists and items by their lines', () => {
  const list = '\\begin{itemize}\n\\item[abcd] a\n  b\n\\end{itemize}';
  const lines = (first: number, last: number) =>
    `data_line_start="${first}" data_line_end="${last}" data_line="${first},${last + 1}" count_line="${last - first + 1}"`;
  const html = QuenloMarkdownModel.markdownToHTML(`a\n\n${list}`, { startLine: 1 });
  expect(html).toContain(
    `<ul data-padding-inline-start="56" class="itemize preview-paragraph-3 preview-line 3 4 5 6" ${lines(3, 6)} style="padding-inline-start: 56px; list-style-type: none">`,
  );
  expect(html).toContain(
    `<li class="li_itemize preview-paragraph-4 preview-line 4 5" ${lines(4, 5)} data_parent_line_start="3" data-custom-marker="true">`,
  );
  expect(QuenloMarkdownModel.markdownToHTML(list, { renderElement: { startLine: 3 } })).toBe(html.slice(html.indexOf('<ul')));
});

test('an item is rendered by itself without its marker', () => {
  const item = (text: string, renderElement: object) => rendered(text, { renderElement });
  expect(item('\\item[x] a *b* \\end{itemize}', { inLine: true, startLine: 4 })).toMatch(/^<li>a <em>b<\/em><\/li>/);
  expect(item('\\item a\n```\nb\n```\n\n- c', { startLine: 4, class: 'li_itemize' })).toMatch(
    /^<li><div>a<\/div><pre>.*<li>c<\/li><\/ul><\/li>$/,
  );
});

test.each`
  inside                                                                                  | shows
  ${`\\begin{lem}\nb\n${itemize('\n\\item c')}\n\\end{lem} d`}                            | ${'Lemma 1./b/(– c;)/d'}
  ${`\\begin{center}${itemize('\\item c')}\\end{center} d \\begin{center}e\\end{center}`} | ${'(– c;)/d e'}
`('a list may stand within another environment of an item: $inside', ({ inside, shows }) => {
  const html = shown(`\\newtheorem{lem}{Lemma}\n\n${itemize(`\n\\item a\n\n${inside}\n\\item z\n`)}`);
  expect(html.replace(/<\/?(?:span|li)[^>]*>/g, '')).toBe(`/(• /a/${shows}/;• z;)`);
});

test('a list that never closes takes nothing of the document with it', () => {
  const html = shown('\\begin{itemize}\n\\item a\n\n\\section{B}\n\n\\begin{enumerate}\n\\item c\n\\end{enumerate}\n\nd\\footnote{e}');
  expect(html).toMatch(/^\(\)\/a;\/<h2 .*<\/h2>decimal\(c;\)\/d<sup.*<section/);
  expect(console.log).toHaveBeenCalledWith('NOT CLOSE TAG.');
});

test('formulas in lists are numbered in their turn', () => {
  const equation = '\\begin{equation} x \\end{equation}';
  const html = rendered(`${equation}\n\n${itemize(`${equation}\n\\item a ${equation}`)}\n\n${equation}`);
  expect(html.match(/(?<= number=")\d/g)).toEqual(['1', '2', '3', '4']);
});
