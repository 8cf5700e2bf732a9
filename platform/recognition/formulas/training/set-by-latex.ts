import { execFileSync } from 'node:child_process';
import { existsSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { TypesetFormula } from '../../../formulas/typeset';

const mark = '== formula';
const margin = 4;
/** Some documents define commands that never end, in milliseconds. */
const patience = 25_000;

/** Each on a page of its own. LaTeX gives up after a hundred faults in one paragraph, so each begins another. */
const pageOf = (formula: string) => String.raw`
\setbox1\vbox{\noindent x\par}\typeout{${mark}}\setbox0\hbox{$\displaystyle ${formula}$}
\pdfpagewidth=\dimexpr\wd0+${2 * margin}pt\relax \pdfpageheight=\dimexpr\ht0+\dp0+${2 * margin}pt\relax
\hoffset=\dimexpr${margin}pt-1in\relax \voffset=\dimexpr${margin}pt-1in\relax
\shipout\box0`;

const ruleOf = (tag: string) => {
  const [, x1, y1, across, x2 = x1, down = y1] =
    /d="M([-\d.]+)[ ]?([-\d.]+)(?:H([-\d.]+)|L?[ ]?([-\d.]+)[ ]?([-\d.]+)|V[-\d.]+)?/.exec(tag) ?? [];
  const half = Number(/stroke-width="([\d.]+)"/.exec(tag)?.[1] ?? 0) / 2;
  const [left, right, y] = [Number(x1), Number(across ?? x2), Number(y1)];
  return half && right > left && down === y1 ? `M${left} ${y - half}h${right - left}v${2 * half}h${left - right}Z` : undefined;
};

/** Reads the outlines of a page as MuPDF writes it, ten points to the em. */
function outlinesOf(svg: string): TypesetFormula {
  const [, width, height] = /viewBox="0 0 ([\d.]+) ([\d.]+)"/.exec(svg) ?? [];
  const shapes = new Map([...svg.matchAll(/<path id="([^"]+)" d="([^"]*)"/g)].map(([, id, d]) => [id, d]));
  const paths = [...svg.slice(svg.indexOf('</defs>') + 1).matchAll(/<(?:use|path) (?:[^>"]|"[^"]*")*>/g)].flatMap(([tag]) => {
    const place = (/matrix\(([^)]*)\)/.exec(tag)?.[1] ?? '1,0,0,1,0,0').split(',').map((number) => 100 * Number(number));
    const shape = shapes.get(/href="#([^"]+)"/.exec(tag)?.[1] ?? '') ?? ruleOf(tag);
    return shape ? [{ d: shape, place: place as TypesetFormula['paths'][number]['place'] }] : [];
  });
  return { box: { x: 0, y: 0, width: 100 * Number(width), height: 100 * Number(height) }, paths };
}

/**
 * The outlines of formulas as LaTeX sets them. `undefined` for those with a command that it doesn't know, or a sign that the font
 * lacks. Needs a LaTeX and MuPDF's `mutool` on the path.
 */
export function setByLatex(preamble: string, formulas: readonly string[]): (TypesetFormula | undefined)[] {
  const folder = mkdtempSync(join(tmpdir(), 'set-by-latex-'));
  const run = (program: string, ...options: string[]) =>
    execFileSync(program, options, { cwd: folder, stdio: 'ignore', timeout: patience, killSignal: 'SIGKILL' });
  try {
    writeFileSync(
      join(folder, 'pages.tex'),
      [preamble, '\\begin{document}\\fontsize{10}{12}\\selectfont', ...formulas.map(pageOf), '\\end{document}'].join('\n'),
    );
    try {
      run(/unicode-math|fontspec|mathspec/.test(preamble) ? 'xelatex' : 'pdflatex', '-interaction=nonstopmode', 'pages.tex');
    } catch {
      // LaTeX also fails after faults in single formulas, and has printed the others all the same. Some faults end everything.
      if (!existsSync(join(folder, 'pages.pdf'))) return formulas.map(() => undefined);
    }
    if (!readFileSync(join(folder, 'pages.pdf')).subarray(-1024).includes('%%EOF')) return formulas.map(() => undefined);
    run('mutool', 'draw', '-F', 'svg', '-o', 'page%d.svg', 'pages.pdf');
    const said = readFileSync(join(folder, 'pages.log'), 'latin1').split(mark).slice(1);
    return formulas.map((_, i) => {
      const page = join(folder, `page${i + 1}.svg`);
      return said[i] === undefined || /^!|Missing character/m.test(said[i]) || !existsSync(page)
        ? undefined
        : outlinesOf(readFileSync(page, 'utf8'));
    });
  } finally {
    rmSync(folder, { recursive: true });
  }
}
