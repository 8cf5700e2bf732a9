import { expect, test } from 'vitest';
import { QuenloMarkdownModel } from '../../engine/model';
import { formatSourceHtml } from '../../engine/sources';

const forms = { include_tsv: true, include_csv: true, include_table_markdown: true };

/** The table as text, in the form that its element holds; "⇥" is a tab and "⏎" a line feed. */
function textOf(body: string, form: 'tsv' | 'csv' | 'table-markdown', more = {}): string {
  const text = `\\section{S}\n\n\\begin{tabular}{lcr}${body}\\end{tabular}`;
  const html = QuenloMarkdownModel.markdownToHTML(text, { outMath: { ...forms, ...more } });
  // The outermost table's own texts stand last.
  const element = html.slice(html.lastIndexOf(`<${form} `)).match(/>([\s\S]*?)<\/(?:tsv|csv|table-markdown)>/)?.[1] ?? '';
  return formatSourceHtml(element, true).replaceAll('\t', '⇥').replaceAll('\n', '⏎');
}

const nested = '\\begin{tabular}{cc} a & b \\\\ c & d \\end{tabular} & x';

test.each`
  body                                                                                          | form                | text
  ${'a & b \\\\ c & d'}                                                                         | ${'tsv'}            | ${'a⇥b⏎c⇥d'}
  ${'a & b \\\\ c & d'}                                                                         | ${'csv'}            | ${'a,b⏎c,d'}
  ${'a & b & c \\\\ d & e & f'}                                                                 | ${'table-markdown'} | ${'| a | b | c |⏎| :--- | :---: | ---: |⏎| d | e | f |'}
  ${'a, "b" & c'}                                                                               | ${'csv'}            | ${'"a, ""b""",c'}
  ${'a|b & `c|d` & $|x|$'}                                                                      | ${'table-markdown'} | ${'| a\\|b | `c\\|d` | $\\|x\\|$ |⏎| :--- | :---: | ---: |'}
  ${'\\multicolumn{2}{c}{a} & b \\\\ \\multirow{2}{*}{c} & \\multirow{2}{*}{d} & e \\\\ & & f'} | ${'tsv'}            | ${'a⇥⇥b⏎c⇥d⇥e⏎⇥⇥f'}
  ${'a & \\multicolumn{2}{c}{\\multirow{2}{*}{b}} \\\\ c'}                                      | ${'tsv'}            | ${'a⇥b⇥⏎c⇥⇥'}
  ${'\\multicolumn{999999999}{c}{a}'}                                                           | ${'csv'}            | ${`a${','.repeat(999)}`}
  ${'$\\frac{1}{2}$ & \\textbf{b $x^2$}'}                                                       | ${'tsv'}            | ${'(1)/(2)⇥b x^(2)'}
  ${'\\underline{a} & \\sout{b} & \\textbf{c}'}                                                 | ${'table-markdown'} | ${'| a | b | **c** |⏎| :--- | :---: | ---: |'}
  ${'[*a* b](http://c.d) & **e** & ![f](g)'}                                                    | ${'table-markdown'} | ${'| [*a* b](http://c.d) | **e** | ![f](g) |⏎| :--- | :---: | ---: |'}
  ${'[*a* b](http://c.d) & ![f](g) e'}                                                          | ${'tsv'}            | ${'http://c.d⇥g e'}
  ${'see \\ref{k}\\label{k}'}                                                                   | ${'tsv'}            | ${'see 1'}
  ${'a \\label{k} & \\diagbox{Time}{Day}'}                                                      | ${'tsv'}            | ${'a ⇥Time,Day'}
  ${nested}                                                                                     | ${'tsv'}            | ${'"a⇥b⏎c⇥d"⇥x'}
  ${nested}                                                                                     | ${'csv'}            | ${'"a,b⏎c,d",x'}
  ${nested}                                                                                     | ${'table-markdown'} | ${'| a b <br> c d | x |⏎| :--- | :---: |'}
`('$form of $body', ({ body, form, text }) => expect(textOf(body, form)).toBe(text));

test('separators, quotes and delimiters can be chosen', () => {
  const csv_separators = { column: ';', toQuoteAllFields: false };
  expect(textOf('a;b & c,d & e', 'csv', { csv_separators })).toBe('"a;b";"c,d";e');
  expect(textOf('a & b', 'csv', { csv_separators: { toQuoteAllFields: true } })).toBe('"a","b"');
  const table_markdown = (settings: object) => textOf('$\\frac{1}{2}$', 'table-markdown', { table_markdown: settings }).split('⏎')[0];
  expect(table_markdown({ math_inline_delimiters: ['\\(', '\\)'] })).toBe('| \\(\\frac{1}{2}\\) |');
  expect(table_markdown({ math_as_ascii: true })).toBe('| (1)/(2) |');
});

test('what is not asked for is not there', () => {
  const html = (outMath: object) => QuenloMarkdownModel.markdownToHTML('x \\begin{tabular}{c}a\\end{tabular}', { outMath });
  expect(html({})).not.toMatch(/tsv|csv|markdown/);
  expect(html({ include_table_html: false })).toBe('<div>x </div>\n');
});
