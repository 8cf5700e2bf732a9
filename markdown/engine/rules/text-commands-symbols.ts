import { escapeHtml, type InlineRule, type RenderRule } from '../framework';

/** Symbols that have a command of their own in running text. The first name that fits wins, so longer ones stand first. */
export const textModeSymbols: [command: string, text: string][] = [
  ['textasciicircum', 'ˆ'],
  ['textless', '<'],
  ['textasciitilde', '\u0303'],
  ['textordfeminine', 'ª'],
  ['textasteriskcentered', '∗'],
  ['textordmasculine', '°'],
  ['textbackslash', '\\'],
  ['textparagraph', '¶'],
  ['textbar', '|'],
  ['textperiodcentered', '·'],
  ['textbraceleft', '{'],
  ['textquestiondown', '¿'],
  ['textbraceright', '}'],
  ['textquotedblleft', '“'],
  ['textbullet', '•'],
  ['textquotedblright', '”'],
  ['textcopyright', '©'],
  ['textquoteleft', '‘'],
  ['textdaggerdbl', '‡'],
  ['textdagger', '†'],
  ['textquoteright', '’'],
  ['textregistered', '®'],
  ['textdollar', '$'],
  ['textsection', '§'],
  ['textellipsis', '···'],
  ['ldots', '···'],
  ['textsterling', '£'],
  ['textemdash', '—'],
  ['texttrademark', 'TM'],
  ['textendash', '–'],
  ['textunderscore', '-'],
  ['textexclamdown', '¡'],
  ['textvisiblespace', '˽'],
  ['textgreater', '>'],
  ['pounds', '£'],
];
const longest = Math.max(...textModeSymbols.map(([command]) => command.length));

export const textMode: InlineRule = (state, silent) => {
  if (silent || state.src[state.pos] !== '\\') return false;
  const ahead = state.src.slice(state.pos + 1, state.pos + 1 + longest);
  const symbol = textModeSymbols.find(([command]) => ahead.startsWith(command));
  if (!symbol) return false;
  const [command, content] = symbol;
  Object.assign(state.push('text', '', 0), { content, latex: `\\${command}` });
  state.pos += 1 + command.length;
  return true;
};

/** What the icon command leaves: the icon's symbol, or a note that there is no such icon. */
export const iconRenderers: Record<string, RenderRule> = {
  text_icon: (tokens, index, _options, _env, renderer) =>
    `<span${renderer.renderAttrs(tokens[index])}>${escapeHtml(tokens[index].content)}</span>`,
  text_error: (tokens, index, { parserErrors }) =>
    `<span style="color: red; background-color: yellow;${parserErrors === 'hide' ? ' display: none;' : ''}">${escapeHtml(tokens[index].content)}</span>`,
};
