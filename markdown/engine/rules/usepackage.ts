import { escapeHtml, type InlineRule, type RenderRule } from '../framework';

// Blanks may stand anywhere, even inside the names.
const spaced = (word: string) => [...word].map((letter) => `\\${letter}`.replace(/\\(?=\w)/, '')).join('\\s*');
const geometryPackage = new RegExp(`\\\\\\s*${spaced('usepackage')}\\s*\\[([^\\]\\\\]+)\\]\\s*\\{\\s*${spaced('geometry')}\\s*\\}`, 'y');

/** Page margins. Other packages mean nothing here. */
export const usepackage: InlineRule = (state, silent) => {
  if (state.src[state.pos] !== '\\') return false;
  geometryPackage.lastIndex = state.pos;
  const match = geometryPackage.exec(state.src);
  const options = match?.[1].replace(/\s/g, '');
  if (!match || !options) return false;
  const end = state.pos + match[0].length;
  if (!silent) {
    const token = state.push('usepackage_geometry', 'geometry', 0);
    token.content = options;
    token.hidden = true;
    Object.assign(token, { inlinePos: { start: state.pos, end } });
  }
  state.pos = end;
  return true;
};

const sides = ['top', 'bottom', 'left', 'right'];
/** A plain length. The value goes into a style, where anything else could restyle the page. */
const length = /^\d*\.?\d+(?:px|pt|pc|in|cm|mm|em|ex|rem|%)?$/i;

/** The margins of a geometry package as the padding of the page. */
function paddings(options: string): string {
  const declarations = options.split(',').flatMap((option) => {
    const [name, value = ''] = option.split('=');
    return sides.includes(name) && length.test(value) ? [`padding-${name}:${value}`] : [];
  });
  return declarations.join('; ');
}

/** Gives the preview the document's page margins. A worker has no preview to give them to. */
export const renderGeometry: RenderRule = (tokens, index, options) => {
  if (typeof document === 'undefined') return '';
  const page = options.renderElement?.preview ?? document.getElementById('preview');
  if (!page) return '';
  const style = paddings(tokens[index].content);
  page.setAttribute('style', style);
  return `<span class="hidden">${escapeHtml(style)}</span>`;
};
