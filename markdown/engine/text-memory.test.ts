import { setFlagsFromString } from 'node:v8';
import { runInNewContext } from 'node:vm';
import { beforeAll, expect, test, vi } from 'vitest';
import { MathEngine } from '../math/typeset/facade';
import { rendered } from '../testing/render';
import { QuenloMarkdownModel } from './model';

beforeAll(() => void vi.spyOn(console, 'log').mockImplementation(() => {}));

// Blocks that number, define, name or look at others, beside plain ones.
const blocks = [
  'Plain *text* with [a link](b) and $x$, "quoted" :smile: http://a.b',
  'See \\eqref{e1} and \\ref{s1} -- and [named], [^1].',
  '\\begin{equation}\\label{e1} a \\end{equation}',
  '\\begin{align} a &= b \\\\ c \\end{align} then \\begin{equation*} d \\end{equation*}',
  '\\section{Part}\\label{s1}',
  'a \\\\ b \\textbf{c $y$}',
  '$\\newcommand{\\mine}{z}\\mine$',
  '$\\mine$ and $\\text{\\mine}$',
  '[named]: http://c.d',
  '[^1]: a note',
  '\\setcounter{section}{4}',
  '# Heading $h$\n\n[[toc]]',
  '- item $l$\n- \\begin{equation} m \\end{equation}\n\n| $t$ | [named] |\n|-|-|\n| <b>u</b> | \\eqref{e1} |',
  '$\\undefined$ \\dotfill x',
  // What opens in one and closes in another.
  ...['```', '<div>', '</div>', '+++ Fold', '+++', '\\begin{thm} x', 'y \\end{thm}', '$$ a', 'b $$', 'c \\footnote{ d', 'e }', ': f'],
  ...['\\newtheorem{thm}{Theorem}', '\\begin{itemize}', '\\item z', '\\end{itemize}', '|a|\n|-|', '|b|', '[c]'],
  '\\(\\tag{T}\\label{e2} n\\) \\eqref{e2}',
  '\\begin{tabular}{cc} $\\mine$ & a \\\\ \\begin{tabular}{c} $b$ \\end{tabular} & \\diagbox{c}{$d$} \\end{tabular}',
  '\\begin{table}\\begin{tabular}{c} \\begin{equation} f \\end{equation} \\eqref{e1} \\end{tabular}\\caption{T $g$}\\label{t1}\\end{table}',
  'x \\begin{tabular}{c} a \\label{c1} \\end{tabular} \\ref{t1} \\ref{c1}',
  '\\newtheorem{thm}{Theorem}[section]\nand $o$',
  '\\begin{thm}[By $p$]\\label{th1} \\eqref{e1}\\footnote{$q$} \\end{thm}',
  '\\begin{enumerate}\n\\item \\ref{th1} $r$ \\begin{equation} s \\end{equation}\n\\item[$t$] `u`\n\\end{enumerate}',
  'a\\footnotemark and \\setcounter{thm}{4}\n\\footnotetext{b\n\n$\\mine$}',
];

const options = { lineNumbering: true, htmlTags: true, outMath: { include_latex: true } };
const render = (text: string, more = {}) => {
  QuenloMarkdownModel.texReset();
  return rendered(text, { ...options, ...more });
};
let fresh = 0;
/** The same with nothing to remember: no earlier render had this width. */
const anew = (text: string) => render(text, { maxWidth: `${++fresh}px` }).replaceAll(`${fresh}px`, '');

test('after any edit, a document looks as if it had never been rendered before', () => {
  let seed = 3;
  const next = (below: number) => {
    seed = (seed * 1103515245 + 12345) & 0x7fffffff;
    return (seed >> 8) % below;
  };
  const document = blocks.slice(0, 6);
  for (let edit = 0; edit < 100; edit++) {
    const at = next(document.length + 1);
    const change = next(4);
    if (change === 0 && document.length > 3) document.splice(at, 1);
    else if (change === 1 && document[at]) document[at] += ' more';
    else document.splice(at, 0, blocks[next(blocks.length)]);
    if (document.length > 14) document.splice(next(14), 4);
    const text = document.join('\n\n');
    expect(render(text), JSON.stringify(document)).toBe(anew(text));
  }
}, 60_000);

test('older versions of a document are not kept', () => {
  setFlagsFromString('--expose-gc');
  const tidyUp = runInNewContext('gc');
  const text = 'words and $x$ '.repeat(50_000);
  const heap = () => {
    tidyUp();
    return process.memoryUsage().heapUsed / text.length;
  };
  const type = (keys: number) => {
    for (let key = 0; key < keys; key++) render(`# Heading ${key}\n\nText ${key} $y_{${key}}$\n\n    ${text}`);
  };
  type(5);
  const before = heap();
  type(40);
  expect(heap() - before).toBeLessThan(20);
}, 60_000);

test('text that did not change is not read again', () => {
  const typeset = vi.spyOn(MathEngine, 'Typeset');
  const text = 'new $q_1$ text with \\eqref{e1}';
  const first = render(text);
  expect([render(`${text}\n\nmore`).startsWith(first), typeset.mock.calls.length]).toEqual([true, 1]);
});

test('a block that is rendered alone looks as it does in its document', () => {
  const document = [...blocks.slice(0, 6), 'See \\eqref{e1}, *a* \\\\ b', '- $x$\n- y', '```js\nlet\n```', '|a|\n|-|\n|$b$|', '> q\n\nend'];
  const whole = render(document.join('\n\n'));
  let line = 0;
  for (const block of document) {
    const alone = { startLine: line, renderElement: { startLine: line } };
    // A list takes the blank line behind it along. Numbered blocks are rendered alone only with the number that they begin with; headings never are.
    if (!/\\(?:begin|section)/.test(block)) expect(whole, block).toContain(rendered(`${block}\n\n`, { ...options, ...alone }));
    line += block.split('\n').length + 1;
  }
});

test('what is remembered for one set of options is not shown for another', () => {
  expect(rendered('[a](b)')).not.toBe(rendered('[a](b)', { disableRules: ['link'] }));
  expect(rendered('a\nb')).not.toBe(rendered('a\nb', { breaks: false }));
});
