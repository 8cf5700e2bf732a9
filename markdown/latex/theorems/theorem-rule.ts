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

/** Pushes a part of the title between the tokens that give it its look. Each says where in the source its words stand. */
function pushTitle(
  state: BlockState,
  type: 'theorem_print' | 'theorem_description',
  content: string,
  about: object,
  { line, start, end }: { line: number; start: number; end: number },
): void {
  const lineStart = state.bMarks[line] + state.tShift[line];
  const map: [number, number] = [line, line + 1];
  const place = { map, bMarks: startMark(state, line, start - lineStart), eMarks: endMark(state, line, line, end - lineStart) };
  const meta = optionsOf(state.md).forDocx ? { isMathInText: true } : null;
  Object.assign(state.push(`${type}_open`, '', 0), about, place, { latex: content });
  pushText(state, content, map, { ...place, meta });
  Object.assign(state.push(`${type}_close`, '', 0), about, place);
}

/** A declared environment: \begin{name}[description] … \end{name}. It is numbered here, in the order of the text. */
export const BeginTheorem: BlockRule = guarded('BeginTheorem', (state, startLine, endLine, silent) => {
  const begin = beginningsOn(state, startLine).find(({ name, nextEnd }) => {
    if (!name || otherEnvironments.has(name) || !nextEnd || nextEnd.line >= endLine) return false;
    // The declaration may stand in the very paragraph that asks whether it ends here.
    return silent || getTheoremEnvironment(name);
  });
  if (silent || !begin?.nextEnd) return !!begin;
  const { line, start, name, nextEnd } = begin;
  const environment = getTheoremEnvironment(name);
  if (!environment) return false;

  const { print, style: envStyle } = environment;
  const { description: envDescription, end } = readDescription(state, line, begin.end);
  pushWrapped(state, 'theorem_block', [begin, nextEnd, endLine], (map) => {
    const envNumber = getTheoremNumber(environment, state.env);
    const uuid = uid();
    const currentTag = { type: 'theorem', number: envNumber, tokenUuidInParentBlock: uuid };
    const about = { environment: name, envDescription, envNumber, envStyle };
    const bMarks = start - state.bMarks[line] - state.tShift[line];
    Object.assign(state.push('theorem_open', 'div', 1), about, { uuid, currentTag, map, bMarks });
    const nameStart = state.src.indexOf(name, start);
    pushTitle(state, 'theorem_print', print, about, { line, start: nameStart, end: nameStart + name.length });
    const place = { line, start: end - 1 - envDescription.length, end: end - 1 };
    if (envDescription) pushTitle(state, 'theorem_description', envDescription, about, place);
    pushBody(state, linesBetween(state, { line, end }, nextEnd), { runsOn: true, tag: currentTag });
    return Object.assign(state.push('theorem_close', 'div', -1), { envStyle });
  });
  return true;
});
