import { expect, test } from 'vitest';
import { forgetDefinitions } from './definitions';
import { MathEngine } from './facade';

/** Every document begins with these, so that no formula fails. */
const definitions = ['\\definecolor{c}{rgb}{1,0,0}', '\\newcommand{\\a}{y}', '\\def\\e{\\begin{equation}x\\end{equation}}'];
const formulas = [
  ...definitions,
  ...['x', '\\a', '\\e', '\\unicode{x41}', '\\color{c}{x}', '\\eqref{p}', 'x\\tag{*}\\label{t}', '\\unicode[serif]{x41}'],
  ...['\\newcommand{\\a}{z}', '\\let\\b=\\a \\renewcommand{\\a}{\\b+}', '\\newcommand{\\a}{y}\\a'],
  ...['\\begin{equation}x\\end{equation}', '\\begin{equation}\\a\\label{p}\\end{equation}', '\\begin{align}x\\\\y\\label{p}\\end{align}'],
];

/** Typesets a document's formulas. A caller who wants errors thrown gets every formula typeset anew. */
function typesetAll(document: string[], anew: boolean) {
  forgetDefinitions();
  MathEngine.Reset();
  return document.map((tex) => {
    MathEngine.Reset(MathEngine.GetLastEquationNumber() + 1);
    const { html, labels } = MathEngine.Typeset(tex, { outMath: { include_mathml: true } }, anew);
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
    expect(typesetAll(document, false)).toEqual(typesetAll(document, true));
  }
}, 60_000);
