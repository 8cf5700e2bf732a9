import type { BlockRule, RenderRule } from '../framework';
import { reAddContentsLine } from '../scan/patterns';
import { lineText, pushText } from './document-lines';
import { pushRest, readArgument } from './headings-argument';

const levels: Record<string, number> = { section: 2, subsection: 3, subsubsection: 4 };

/** \addcontentsline: a line of the table of contents that no heading stands for. */
export const addContentsLineBlock: BlockRule = (state, startLine, endLine, silent) => {
  const line = lineText(state, startLine);
  const match = reAddContentsLine.exec(line);
  if (!match?.groups) return false;
  if (silent) return true;
  const envLevel = levels[match.groups.unit];
  if (match.groups.exp !== 'toc' || !envLevel) return false;
  const openedAt = match[0].length + line.slice(match[0].length).search(/\S|$/);
  const argument = readArgument(state, startLine, endLine, openedAt);
  if (!argument) return false;

  const map: [number, number] = [startLine, argument.lastLine + 1];
  const open = Object.assign(state.push('addcontentsline_open', 'div', 1), { map, envLevel });
  open.attrPush(['class', 'addcontentsline']);
  open.attrPush(['style', 'margin-top: 0; margin-bottom: 0;']);
  pushText(state, argument.content, map, { type: 'addcontentsline' });
  Object.assign(state.push('addcontentsline_close', 'div', -1), { envLevel });
  pushRest(state, argument);
  state.line = argument.lastLine + 1;
  return true;
};

// The entry shows in the table of contents alone.
export const contentsLineRenderers: Record<string, RenderRule> = { addcontentsline: () => '' };
