import { escapeHtml, type RenderRule } from '../engine/framework';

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
