import { beforeEach, expect, test, vi } from 'vitest';
import { forgetDefinitions } from './definitions';
import { MathEngine } from './facade';
import type { ConversionOptions } from './math-data';

beforeEach(() => {
  forgetDefinitions();
  MathEngine.Reset();
  vi.spyOn(console, 'error').mockImplementation(() => {});
});

const mathml = (tex: string, options: ConversionOptions = {}) =>
  MathEngine.TexConvert(tex, { ...options, outMath: { include_mathml: true, ...options.outMath } }).mathml?.replace(/\n */g, '') ?? '';

/** Typesets formulas one after another as a text does. Gives the numbers drawn, and the last one counted. */
function numbersOf(...formulas: string[]): string {
  const drawn = formulas.flatMap((tex) => {
    MathEngine.Reset(MathEngine.GetLastEquationNumber() + 1);
    return [...mathml(tex).matchAll(/>\((\d+)\)</g)].map(([, number]) => number);
  });
  return `${drawn} | ${MathEngine.GetLastEquationNumber()}`;
}
const equation = '\\begin{equation}x\\end{equation}';
const align = '\\begin{align}a\\\\b\\end{align}';

test.each`
  formulas                                                    | numbers
  ${[equation, 'y', align, equation]}                         | ${'1,2,3,4 | 4'}
  ${['\\begin{align}a\\nonumber\\\\b\\end{align}', equation]} | ${'1,2 | 2'}
  ${['\\begin{equation*}x\\end{equation*}']}                  | ${' | 0'}
  ${['\\begin{align}a\\\\\\nosuch\\end{align}', equation]}    | ${'1 | 1'}
`('$formulas have the numbers $numbers, remembered or not', ({ formulas, numbers }) => {
  expect(numbersOf(...formulas)).toBe(numbers);
  MathEngine.Reset();
  expect(numbersOf(...formulas)).toBe(numbers);
});

test('a change of settings leaves the count alone', () => {
  for (const [number, options] of [{}, { accessibility: {} }, { nonumbers: false, accessibility: null }].entries()) {
    MathEngine.Reset(number + 5);
    expect(mathml(equation, options)).toContain(`(${number + 5})`);
  }
  MathEngine.Reset(5);
  expect(mathml(equation, { nonumbers: true })).not.toContain('(5)');
  expect(MathEngine.GetLastEquationNumber()).toBe(4);
});

test('labels come with the formula, remembered or not', () => {
  for (const _time of [1, 2]) {
    MathEngine.Reset(3);
    expect(MathEngine.Typeset('\\begin{align}a\\label{x}\\\\b\\tag{*}\\label{y}\\end{align}', {}).labels).toEqual({
      x: { tag: '3', id: 'mjx-eqn:x' },
      y: { tag: '*', id: 'mjx-eqn:y' },
    });
  }
});

test('what a document defines holds in all its formulas, and in no other document', () => {
  const table = { outMath: { optionAscii: { tableToTsv: true } } };
  const bold = '<mi mathvariant="bold">x</mi>';
  expect(mathml('\\vec{x}')).not.toContain(bold);
  mathml('\\renewcommand{\\vec}[1]{\\mathbf{#1}}\\definecolor{mine}{rgb}{1,0,0}');
  expect(mathml('\\vec{x}')).toContain(bold);
  expect(mathml('\\begin{array}{c}\\vec{x}\\color{mine}\\end{array}', table)).toContain(bold);
  expect(mathml('\\color{mine}{x}')).toContain('#ff0000');
  mathml('\\unicode[serif]{x41}');
  expect(mathml('\\unicode{x41}')).toContain('fontfamily="serif"');
  forgetDefinitions();
  expect(mathml('\\unicode{x41}')).toContain('<mtext>A</mtext>');
  expect(mathml('\\vec{x}')).not.toContain(bold);
  expect(mathml('\\color{mine}{x}')).not.toContain('#ff0000');
});

test('a definition in a formula that fails holds once', () => {
  mathml('\\newcommand{\\a}{b}');
  mathml('\\let\\old=\\a \\renewcommand{\\a}{c\\old} \\nosuch');
  expect(mathml('\\a')).toContain('<mi>c</mi><mi>b</mi>');
});

test.each`
  tex                           | holds
  ${'\\oint'}                   | ${'&#x222E;'}
  ${'\\ointctrclockwise'}       | ${'&#x2233;'}
  ${'\\varangle \\Perp'}        | ${'<mo>&#x2222;</mo></mrow><mo>&#x2AEB;</mo>'}
  ${'\\longdiv{x}'}             | ${'<menclose><mi>x</mi></menclose>'}
  ${'5€ə\ue000'}                | ${'<mi mathvariant="normal">&#x20AC;</mi><mi mathvariant="normal">&#x259;</mi><mi mathvariant="normal">&#xE000;</mi>'}
  ${'\\AA\\pounds'}             | ${'&#x212B;'}
  ${'\\highlight{yellow}{x+1}'} | ${'mathbackground="yellow"'}
  ${'\\icon{squared_one red}'}  | ${'<mpadded height="+0.1em" depth="+0.1em" lspace="+0.1em" width="+0.3em" style="border: 1px solid red" color="red"><mtext>1</mtext></mpadded>'}
  ${'\\text{\\$ a\\_b $x\\%$}'} | ${'<mtext>$ a_b&#xA0;</mtext><mrow data-mjx-texclass="ORD"><mi>x</mi><mi mathvariant="normal">%</mi></mrow>'}
  ${'\\icon{times}\\icon{}'}    | ${'<mpadded width="+0.5ex"><mtext>&#xD7;</mtext></mpadded><mtext></mtext>'}
`('$tex holds $holds', ({ tex, holds }) => expect(mathml(tex)).toContain(holds));

test('only the reader for table texts names environments', () => {
  const aligned = '\\begin{aligned}[t]a&=b\\end{aligned}';
  expect(mathml(aligned, { outMath: { optionAscii: { tableToTsv: true } } })).toMatch(
    /<mtable (?=[^>]*name="aligned")(?=[^>]*align="baseline 1")/,
  );
  expect(mathml(aligned)).not.toContain('name=');
});

test.each`
  tex                       | error
  ${'\\nosuch'}             | ${'TeX error: Undefined control sequence \\nosuch'}
  ${'\\icon{blonde_woman}'} | ${'TeX error: The icon name "blonde_woman" can\'t be found.'}
  ${'\\def\\a{\\a\\a}\\a'}  | ${'internal buffer size exceeded'}
`('$error', ({ tex, error }) => {
  const data = MathEngine.TexConvert(tex, { outMath: { include_latex: true } });
  expect(data).toEqual({ error: expect.stringContaining(error), latex: tex, svg: expect.stringContaining('<mjx-container') });
  expect(MathEngine.TexConvert(tex, { outMath: { include_svg: false } }).svg).toBeUndefined();
  expect(() => MathEngine.Typeset(tex, {}, true)).toThrow(error);
});

test('a line that makes millions of pieces is refused', () => {
  const tex = `${'\\highlight{red}{'.repeat(15)}x${'}'.repeat(15)}`;
  expect(MathEngine.TexConvert(tex, {}).error).toBe('TeX error: The formula is too large');
});

test('the log gets the beginning of a failed formula', () => {
  MathEngine.TexConvert(`\\${'a'.repeat(100_000)}`, {});
  expect(vi.mocked(console.error).mock.lastCall?.join().length).toBeLessThan(30_000);
});

test('letters that come from the fonts of the reader take the room that they need', () => {
  const widths = ['і', 'é', 'Ш', 'ШШ'].map((letters) => MathEngine.TexConvert(`\\text{${letters}}`, {}).widthEx ?? 0);
  expect(widths).toEqual([...widths].sort((a, b) => a - b));
  expect(widths[3]).toBeCloseTo(2 * widths[2]);
  const [korean, chinese] = ['속도', '速度'].map((letters) => MathEngine.TexConvert(`\\text{${letters}}`, {}).widthEx);
  expect(korean).toBe(chinese);
  expect(MathEngine.TexConvert('\\text{É}', {}).heightEx).toBeGreaterThan(MathEngine.TexConvert('\\text{Ж}', {}).heightEx ?? 9);
});

test.each(['\\text', '\\mathrm', '\\operatorname'])('in %s the letters of a word join where their script wants it', (command) => {
  expect(MathEngine.TexConvert(`${command}{السرعة}`, {}).svg).toContain('>السرعة</text>');
});

const rows = '\\begin{multline*}a\\\\b\\\\c\\end{multline*}';
test.each`
  formula                                                   | places
  ${rows}                                                   | ${'0% 50% 100%'}
  ${`\\color{red}{${rows}}`}                                | ${'0% 50% 100%'}
  ${'\\begin{multline}\\shoveright{a}\\\\b\\end{multline}'} | ${'100%'}
  ${'\\begin{flalign}a&=b&c&=d\\end{flalign}'}              | ${'0% 50% 100%'}
  ${'\\begin{xalignat}{2}a&=b&c&=d\\end{xalignat}'}         | ${'16.7% 33.3% 50% 66.7% 83.3%'}
  ${'\\begin{align}a\\\\b\\end{align}'}                     | ${''}
  ${`\\left(${rows}\\right)`}                               | ${''}
`('the parts of $formula stand at $places of any width', ({ formula, places }) => {
  const [narrow, wide] = [400, 1200].map((cwidth) => MathEngine.TexConvert(formula, { metric: { cwidth }, nonumbers: true }));
  expect(wide).toEqual(narrow);
  const found = [...(narrow.svg ?? '').matchAll(/<svg data-table="true" x="([\d.]+)%"/g)].map(([, share]) => Number(share));
  expect(
    found
      .sort((a, b) => a - b)
      .map((share) => `${+share.toFixed(1)}%`)
      .join(' '),
  ).toBe(places);
});

test('the formats stand before the drawing, in their order', () => {
  const outMath = { include_mathml: true, include_mathml_word: true, include_asciimath: true, include_latex: true };
  const tagsOf = (html: string) =>
    html
      .replace(/<math[ >][\s\S]*?<\/math>/g, '')
      .match(/\n|(?<=<)(?!svg|g|path)[a-z-]+[^>]*/g)
      ?.slice(0, 5);
  const style = ' style="display: none;"';
  const names = ['mathml', 'mathmlword', 'asciimath', 'latex'].map((name) => name + style);
  expect(tagsOf(MathEngine.Typeset('x', { outMath }).html)).toEqual([...names, 'mjx-container class="MathJax" jax="SVG" display="true"']);
  expect(tagsOf(MathEngine.Typeset('x', { outMath, forPptx: true }).html)?.[0]).toBe('mathml');
  expect(tagsOf(MathEngine.Typeset('x', {}).html)?.slice(0, 2)).toEqual(['\n', expect.stringContaining('mjx-container')]);
});

test('screen readers get a copy, and its words where there is a speech engine', () => {
  const sre = { toSpeech: (markup: string) => (markup.startsWith('<math') ? 'ex "y"' : '') };
  expect(MathEngine.Typeset('x', { accessibility: {} }).html).toMatch(
    /<mjx-assistive-mml [^>]*><math [^>]*><mi>x<\/mi><\/math><\/mjx-assistive-mml><\/mjx-container>$/,
  );
  const { html, data } = MathEngine.Typeset('x', { accessibility: { sre }, outMath: { include_speech: true } });
  expect(data.speech).toBe('ex "y"');
  expect(html).toContain('aria-label="ex &quot;y&quot;" role="math" tabindex="0"');
});
