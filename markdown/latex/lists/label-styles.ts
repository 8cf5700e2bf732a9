import type { BlockRule, BlockState, InlineRule, InlineState, Token } from '../../engine/framework';
import { lineText, pushText } from '../../engine/rules/document-lines';
import { findEndMarker } from '../../engine/scan/braces';
import { textBeside } from '../beside-environment';
import { codeSpans } from '../code';
import { renderState } from '../render-state';

export const LevelsItem = ['labelitemi', 'labelitemii', 'labelitemiii', 'labelitemiv'];
export const LevelsEnum = ['labelenumi', 'labelenumii', 'labelenumiii', 'labelenumiv'];
/** The styles of a browser for the commands that write a counter. */
export const AvailableStyles: Record<string, string> = {
  ...{ alph: 'lower-alpha', Alph: 'upper-alpha', arabic: 'decimal', roman: 'lower-roman', Roman: 'upper-roman' },
};
export const itemizeLevelDef = ['\\textbullet', '\\textendash', '\\textasteriskcentered', '\\textperiodcentered'];
export const enumerateLevelDef = ['decimal', 'lower-alpha', 'lower-roman', 'upper-alpha'];

/** The labels of a list, level by level. */
export interface LabelTables {
  itemizeLevel: Token[][];
  /** The source of each marker. */
  itemizeLevelContents: string[];
  /** List styles of CSS. */
  enumerateLevel: string[];
}

const current = renderState(
  (): LabelTables => ({
    itemizeLevel: [],
    itemizeLevelContents: [...itemizeLevelDef],
    enumerateLevel: [...enumerateLevelDef],
  }),
);

function parseMarker({ md, env }: BlockState | InlineState, source: string): Token[] {
  const tokens: Token[] = [];
  md.inline.parse(source, md, env, tokens);
  return tokens;
}

/** The labels as they stand where a list begins. It keeps them, whatever is changed after it. */
export function labelTables(state: BlockState): LabelTables {
  for (const [level, source] of current.itemizeLevelContents.entries()) current.itemizeLevel[level] ??= parseMarker(state, source);
  const { itemizeLevel, itemizeLevelContents, enumerateLevel } = current;
  return { itemizeLevel: [...itemizeLevel], itemizeLevelContents: [...itemizeLevelContents], enumerateLevel: [...enumerateLevel] };
}

const counter = /\\(alph|Alph|arabic|roman|Roman)\s*\{enum(?:i{1,3}|iv)\}/;

/** Changes the label of a level. The marker of an itemize level may be anything, of an enumerate level the kind of number counts. */
export function ChangeLevel(command: string, params: string): void {
  const item = LevelsItem.indexOf(command);
  const style = AvailableStyles[counter.exec(params)?.[1] ?? ''];
  if (item >= 0 && params) {
    current.itemizeLevelContents[item] = params;
    delete current.itemizeLevel[item];
  } else if (LevelsEnum.includes(command) && style) current.enumerateLevel[LevelsEnum.indexOf(command)] = style;
}

const renewcommand = /\\renewcommand\*?\s*(?:\{\s*\\([^{}\\]*)\}|\\([^{}[\\\s]*))\s*(?:\[[^\]{}]*\]\s*)*(?=\{)/y;

/** Carries out the \renewcommand at a position of a text, and gives the position after it; undefined when it isn't complete. */
export function parseOneCommand(text: string, pos: number): number | undefined {
  renewcommand.lastIndex = pos;
  const match = renewcommand.exec(text);
  if (!match) return undefined;
  const parameter = findEndMarker(text, renewcommand.lastIndex);
  if (!parameter.res) return undefined;
  ChangeLevel((match[1] ?? match[2]).trim(), (parameter.content ?? '').trim());
  return parameter.nextPos;
}

/** Carries out every \renewcommand of a text outside its code, and gives what stands between them. */
export function changeLabels(text: string): string {
  const codeAt = codeSpans(text);
  let rest = '';
  let done = 0;
  for (let pos = text.indexOf('\\renewcommand'); pos >= 0; pos = text.indexOf('\\renewcommand', Math.max(pos + 1, done))) {
    const end = codeAt(pos) ? undefined : parseOneCommand(text, pos);
    if (end === undefined) continue;
    rest += text.slice(done, pos);
    done = end;
  }
  return rest + text.slice(done);
}

/** A line that begins with \renewcommand. It changes the lists after it, and shows nothing of its own. */
export const ReNewCommand: BlockRule = (state, startLine) => {
  const text = lineText(state, startLine);
  if (!text.startsWith('\\renewcommand')) return false;
  const rest = textBeside(changeLabels(text));
  // A command that goes on over the next lines is read with them, as running text.
  if (rest.startsWith('\\renewcommand')) return false;
  const map: [number, number] = [startLine, startLine + 1];
  if (rest) {
    state.push('paragraph_open', 'div', 1).map = map;
    pushText(state, rest, map);
    state.push('paragraph_close', 'div', -1);
  }
  state.line = startLine + 1;
  return true;
};

/** \renewcommand in running text. */
export const reNewCommandInLine: InlineRule = (state, silent) => {
  if (silent || !state.src.startsWith('\\renewcommand', state.pos)) return false;
  const end = parseOneCommand(state.src, state.pos);
  if (end === undefined) return false;
  state.pos = end;
  return true;
};
