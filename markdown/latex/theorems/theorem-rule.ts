import { type BlockRule, type BlockState, optionsOf } from '../../engine/framework';
import { endMark, pushText, startMark } from '../../engine/rules/document-lines';
import { findEndMarker } from '../../engine/scan/braces';
import { latexEnvironments, mathEnvironments } from '../../engine/scan/patterns';
import { uid } from '../../engine/text';
import { pushBody } from '../copy-tokens';
import { beginningsOn, linesBetween } from '../environments';
import { guarded } from '../guarded';
import { getTheoremEnvironment, getTheoremNumber } from './numbering';
import { pushWrapped } from './wrapper';

const otherEnvironments = new Set([...latexEnvironments, ...mathEnvironments]);

/** The text in brackets behind the opener, such as the name of the theorem. */
function readDescription(state: BlockState, line: number, openerEnd: number): { description: string; end: number } {
  const rest = state.src.slice(openerEnd, state.eMarks[line]);
  const { res, content = '', nextPos = 0 } = findEndMarker(rest, rest.search(/\S/), '[', ']');
  return res ? { description: content, end: openerEnd + nextPos } : { description: '', end: openerEnd };
}

/** Pushes the text of a title, and says where in the source it stands. */
function pushTitle(state: BlockState, line: number, content: string, at: number, length: number): void {
  const marks = { bMarks: startMark(state, line, at), eMarks: endMark(state, line, line, at + length) };
  const meta = optionsOf(state.md).forDocx ? { isMathInText: true } : null;
  pushText(state, content, [line, line + 1], { ...marks, meta });
}

/** A declared environment: \begin{name}[description] … \end{name}. It is numbered here, in the order of the text. */
export const BeginTheorem: BlockRule = guarded('BeginTheorem', (state, startLine, endLine, silent) => {
  const begin = beginningsOn(state, startLine).find(({ name, nextEnd }) => {
    if (!name || otherEnvironments.has(name) || !nextEnd || nextEnd.line >= endLine) return false;
    // The declaration may stand in the very paragraph that asks whether it ends here.
    return silent || getTheoremEnvironment(name);
  });
  const environment = begin && getTheoremEnvironment(begin.name);
  if (silent) return !!begin;
  if (!begin?.nextEnd || !environment) return false;

  const { line, start, name, nextEnd } = begin;
  const { print, style: envStyle } = environment;
  const { description: envDescription, end } = readDescription(state, line, begin.end);
  const offset = (pos: number) => pos - state.bMarks[line] - state.tShift[line];
  pushWrapped(state, 'theorem_block', [begin, nextEnd, endLine], (map) => {
    const envNumber = getTheoremNumber(environment, state.env);
    const uuid = uid();
    const currentTag = { type: 'theorem', number: envNumber, tokenUuidInParentBlock: uuid };
    const about = { environment: name, envDescription, envNumber, envStyle };
    Object.assign(state.push('theorem_open', 'div', 1), { ...about, uuid, currentTag, map, bMarks: offset(start) });

    Object.assign(state.push('theorem_print_open', '', 0), { envStyle, latex: print });
    pushTitle(state, line, print, offset(state.src.indexOf(name, start)), name.length);
    Object.assign(state.push('theorem_print_close', '', 0), about);
    if (envDescription) {
      Object.assign(state.push('theorem_description_open', '', 0), { envStyle, envDescription, latex: envDescription });
      pushTitle(state, line, envDescription, offset(end - 1 - envDescription.length), envDescription.length);
      Object.assign(state.push('theorem_description_close', '', 0), { envStyle, envDescription });
    }
    pushBody(state, linesBetween(state, { line, end }, nextEnd), { runsOn: true, tag: currentTag });
    return Object.assign(state.push('theorem_close', 'div', -1), { envStyle });
  });
  return true;
});
