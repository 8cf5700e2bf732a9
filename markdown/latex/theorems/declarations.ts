import type { InlineRule, InlineState } from '../../engine/framework';
import { findEndMarker } from '../../engine/scan/braces';
import {
  defTheoremStyle,
  reNewTheoremInit,
  reNewTheoremUnNumberedInit,
  reNumber,
  reSetCounter,
  reTheoremStyle,
} from '../../engine/scan/patterns';
import { addTheoremEnvironment, setCounterTheoremEnvironment } from './numbering';

// Names are short. A search that could run to the end of the text would do so at every unclosed command.
const longest = 500;

/** The command at the current position, when it fits the pattern. */
const match = ({ src, pos }: InlineState, command: string, pattern: RegExp) =>
  src.startsWith(command, pos) ? pattern.exec(src.slice(pos, pos + longest)) : null;

/** Leaves a token that shows nothing in place of a declaration. */
function hide(state: InlineState, type: string, end: number): void {
  const inlinePos = { start: state.pos, end };
  Object.assign(state.push(type, '', 0), { content: '', children: [], hidden: true, inlinePos });
}

/** \theoremstyle: the look of the environments declared after it. */
export const theoremStyle: InlineRule = (state, silent) => {
  const found = match(state, '\\theoremstyle', reTheoremStyle);
  if (!found) return false;
  const end = state.pos + found[0].length;
  if (!silent) {
    state.env.theoremstyle = found[1];
    hide(state, 'theoremstyle', end);
  }
  state.pos = end;
  return true;
};

function skipBlanks(text: string, from: number): number {
  let pos = from;
  while (pos < text.length && ' \t\n'.includes(text[pos])) pos++;
  return pos;
}

interface Group {
  content: string;
  end: number;
}
function readGroup(text: string, pos: number, open: '{' | '['): Group | undefined {
  const { res, content = '', nextPos = 0 } = findEndMarker(text, pos, open, open === '{' ? '}' : ']');
  return res ? { content, end: nextPos } : undefined;
}

/** What stands behind the name: {Title}, {Title}[counted within] or [shared counter]{Title}. */
function readTitle(text: string, from: number, isNumbered: boolean) {
  const pos = skipBlanks(text, from);
  const isShared = isNumbered && text[pos] === '[';
  const first = readGroup(text, pos, isShared ? '[' : '{');
  if (!first) return undefined;
  const end = skipBlanks(text, first.end);
  const other = isShared ? '{' : '[';
  const second = text[end] === other ? readGroup(text, end, other) : { content: '', end };
  if (!second) return undefined;
  const [print, counterName] = isShared ? [second.content, first.content] : [first.content, second.content];
  return { print, counterName, useCounter: isShared ? counterName : '', end: second.end };
}

/** \newtheorem declares an environment, \newtheorem* one without numbers. */
export const newTheorem: InlineRule = (state, silent) => {
  const numbered = match(state, '\\newtheorem', reNewTheoremInit);
  const found = numbered ?? match(state, '\\newtheorem*', reNewTheoremUnNumberedInit);
  const name = found?.groups?.name;
  if (!found || !name) return false;
  const title = readTitle(state.src, state.pos + found[0].length, !!numbered);
  if (!title) return false;
  const { end, ...declared } = title;
  if (!silent) {
    addTheoremEnvironment({ name, ...declared, isNumbered: !!numbered, style: state.env.theoremstyle ?? defTheoremStyle });
    hide(state, 'newtheorem', end);
  }
  state.pos = end;
  return true;
};

/** \setcounter of a declared environment. The counters of headings have a rule of their own. */
export const setCounterTheorem: InlineRule = (state, silent) => {
  const found = match(state, '\\setcounter', reSetCounter);
  const { name, number = '' } = found?.groups ?? {};
  if (!found || !name) return false;
  const end = state.pos + found[0].length;
  if (!silent) {
    const value = reNumber.test(number.trim()) ? Number(number) : 0;
    if (!setCounterTheoremEnvironment(name, value)) return false;
    hide(state, 'theorem_setcounter', end);
  }
  state.pos = end;
  return true;
};

const qedSymbol = /^\\renewcommand\s*(?:\\qedsymbol|\{\s*\\qedsymbol\s*\})\s*/;

/** \renewcommand\qedsymbol: what ends the proofs after it. */
export const newCommandQedSymbol: InlineRule = (state, silent) => {
  const found = match(state, '\\renewcommand', qedSymbol);
  const symbol = found && readGroup(state.src, state.pos + found[0].length, '{');
  if (!symbol) return false;
  if (!silent) {
    state.env.qedsymbol = symbol.content;
    hide(state, 'renewcommand_qedsymbol', symbol.end);
  }
  state.pos = symbol.end;
  return true;
};
