import type { InlineRule } from '../../engine/framework';
import { beginTag, endTag, findOpenCloseTagsMathEnvironment } from '../../engine/scan/markers';
import { nextIndexOf } from '../../engine/scan/next-index';
import { rememberRecent } from '../../engine/scan/recent';
import { hasEnvironment } from '../typeset/engine';
import { type FoundFormula, pushFormula } from './formula-token';

const brackets = [
  { open: '\\\\[', close: '\\\\]', type: 'display_math' },
  { open: '\\[', close: '\\]', type: 'display_math' },
  { open: '\\\\(', close: '\\\\)', type: 'inline_math' },
  { open: '\\(', close: '\\)', type: 'inline_math' },
] as const;

function findBrackets(src: string, start: number): FoundFormula | null {
  const form = brackets.find(({ open }) => src.startsWith(open, start));
  if (!form) return null;
  const contentStart = start + form.open.length;
  const contentEnd = nextIndexOf(src, form.close, contentStart);
  if (contentEnd < 0) return null;
  return { type: form.type, start, end: contentEnd + form.close.length, contentStart, contentEnd, markup: form.close };
}

/** Where each environment ends for the last time. Says at once that a beginning has no end, however many of them there are. */
const lastEnds = rememberRecent((text: string) => {
  const ends = new Map<string, number>();
  for (const { 1: name, index } of text.matchAll(/\\end\s*\{([^}\\]*)\}/g)) ends.set(name, index);
  return ends;
});

/** The end marker that balances the beginning, so that an environment of the same name may stand inside. */
function findEnvironmentEnd(src: string, name: string, start: number): number {
  const marker = `\\end{${name}}`;
  const ends = lastEnds(src);
  if (Math.max(ends.get(name) ?? -1, ends.get(name.trim()) ?? -1) < start) return -1;
  const { arrClose } = findOpenCloseTagsMathEnvironment(src.slice(start), beginTag(name.trim(), true), endTag(name.trim(), true));
  const last = arrClose.at(-1);
  if (last) return start + last.posEnd;
  const end = src.indexOf(marker, start);
  return end < 0 ? -1 : end + marker.length;
}

function findEnvironment(src: string, start: number): FoundFormula | null {
  if (!src.startsWith('\\begin{', start)) return null;
  const nameEnd = nextIndexOf(src, '}', start);
  const environment = src.slice(start + '\\begin{'.length, Math.max(nameEnd, 0));
  // Theorems that nobody declared, quotes, boxes: as a formula they would show an error in place of all their words.
  if (!hasEnvironment(environment)) return null;
  const end = findEnvironmentEnd(src, environment, start);
  if (end < 0) return null;
  const type = environment.indexOf('*') > 0 ? 'equation_math_not_number' : 'equation_math';
  return { type, start, end, contentStart: start, contentEnd: end, environment, markup: environment };
}

/** Formulas between brackets with backslashes, and environments. */
export const multiMath: InlineRule = (state, silent) => {
  const { src, pos } = state;
  if (src[pos] !== '\\') return false;
  const formula = findBrackets(src, pos) ?? findEnvironment(src, pos);
  if (!formula) return false;
  if (!silent) pushFormula(state, formula);
  state.pos = formula.end;
  return true;
};
