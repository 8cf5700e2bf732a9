import { expect, test } from 'vitest';
import { forgetDefinitions } from './definitions';
import { MathEngine } from './facade';

/** Every document begins with these, so that no formula fails. */
const definitions = [
  '\\newcommand{\\m}{\\begin{multline}x\\\\y\\end{multline}}',
  '\\definecolor{c}{rgb}{1,0,0}',
  '\\newcommand{\\a}{y}',
  '\\def\\e{\\begin{equation}x\\end{equation}}',
];
const formulas = [
  ...definitions,
  ...['x', '\\a', '\\e', '\\unicode{x41}', '\\color{c}{x}', '\\eqref{p}', 'x\\tag{*}\\label{t}', '\\unicode[serif]{x41}'],
  ...['\\begin{multline*}x\\\\y\\end{multline*}', '\\m'],
  ...['\\newcommand{\\a}{z}', '\\def\\a{y}\\let\\b=\\a \\renewcommand{\\a}{\\b+}', '\\newcommand{\\a}{y}\\a'],
  ...['\\begin{equation}x\\end{equation}', '\\begin{equation}\\a\\label{p}\\end{equation}', '\\begin{align}x\\\\y\\label{p}\\end{align}'],
];

/** Typesets a document's formulas. A caller who wants errors thrown gets every formula typeset anew. */
function typesetAll(document: string[], cwidth: number, anew: boolean) {
  forgetDefinitions();
  MathEngine.Reset();
  return document.map((tex) => {
    MathEngine.Reset(MathEngine.GetLastEquationNumber() + 1);
    const { html, labels } = MathEngine.Typeset(tex, { metric: { cwidth }, outMath: { include_mathml: true } }, anew);
    return { tex, html, labels, last: MathEngine.GetLastEquationNumber() };
  });
}

test('nobody can tell a remembered formula from a new one', () => {
  let seed = 7;
  const random = (below: number) => {
    seed = (seed * 1103515245 + 12345) % 2 ** 31;
    return Math.floor((seed / 2 ** 31) * below);
  };
  for (let i = 0; i < 60; i++) {
    const document = [...definitions, ...Array.from({ length: 10 }, () => formulas[random(formulas.length)])];
    const width = 400 + 100 * random(2);
    expect(typesetAll(document, width, false)).toEqual(typesetAll(document, width, true));
  }
});
