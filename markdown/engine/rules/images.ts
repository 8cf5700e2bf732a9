import { type InlineRule, type InlineState, optionsOf, type RenderRule, type Token } from '../framework';
import { parseLinkDestination } from '../scan/links';
import { defaultAlign, renderFigure } from './images-figure';
import { parseImageParams } from './images-params';
import { parseContent } from './text-commands-content';

export { imageWithSizeBlock, renderRuleImageBlock } from './images-block';
export { parseImageParams } from './images-params';
export { mdPluginSvgToBase64, svgToBase64Img } from './images-svg';

interface Target {
  /** Where the image ends. */
  end: number;
  src: string;
  /** The address as written. */
  origin?: string;
  title?: string;
  params?: string;
}

const skipBlanks = (src: string, pos: number): number => {
  let next = pos;
  while (next < src.length && ' \t\n'.includes(src[next])) next++;
  return next;
};

/** What may stand in braces behind the address. Braces within them are no parameters but text. */
function readParams(src: string, pos: number): { end: number; params?: string } {
  const open = skipBlanks(src, pos);
  if (src[open] !== '{') return { end: pos };
  let close = open + 1;
  while (close < src.length && src[close] !== '{' && src[close] !== '}') close++;
  return src[close] === '}' ? { end: close + 1, params: src.slice(open + 1, close).trim() } : { end: open };
}

// The name of a file may hold blanks, so one without its end would be read to the end of the text.
const longestPath = 4096;

/** The address, title and parameters behind "(". */
function readAddress({ src, posMax, md }: InlineState, opening: number): Target | undefined {
  let pos = skipBlanks(src, opening + 1);
  if (pos >= posMax) return undefined;
  const { enableFileLinks } = optionsOf(md);
  const isPath = enableFileLinks && !src.startsWith('data:', pos);
  const target = isPath
    ? parseLinkDestination(src, pos, Math.min(posMax, pos + longestPath))
    : md.helpers.parseLinkDestination(src, pos, posMax);
  const address = target.ok ? md.normalizeLink(target.str) : '';
  const valid = target.ok && md.validateLink(address);
  const origin = enableFileLinks && target.ok ? target.str : '';
  if (valid) pos = target.pos;

  const titleAt = skipBlanks(src, pos);
  const title = titleAt > pos && titleAt < posMax ? md.helpers.parseLinkTitle(src, titleAt, posMax) : undefined;
  pos = title?.ok ? skipBlanks(src, title.pos) : titleAt;
  if (pos >= posMax || src[pos] !== ')') return undefined;
  return { src: valid ? address : '', origin, title: title?.ok ? title.str : '', ...readParams(src, pos + 1) };
}

/** The target that a reference definition gives: the one named in brackets, or the one of the label's name. */
function readReference(state: InlineState, labelStart: number, labelEnd: number): Target | undefined {
  const { src, env, md } = state;
  if (!env.references) return undefined;
  const nameEnd = src[labelEnd + 1] === '[' ? md.helpers.parseLinkLabel(state, labelEnd + 1) : -1;
  const name = (nameEnd > 0 && src.slice(labelEnd + 2, nameEnd)) || src.slice(labelStart, labelEnd);
  const reference = env.references[md.utils.normalizeReference(name)];
  return reference && { end: (nameEnd > 0 ? nameEnd : labelEnd) + 1, src: reference.href, title: reference.title };
}

/** An image, with its size and place in braces behind it. */
export const imageWithSize: InlineRule = (state, silent) => {
  const { src, pos, md } = state;
  if (!src.startsWith('![', pos)) return false;
  const labelStart = pos + 2;
  const labelEnd = md.helpers.parseLinkLabel(state, pos + 1, false);
  if (labelEnd < 0) return false;
  const target = src[labelEnd + 1] === '(' ? readAddress(state, labelEnd + 1) : readReference(state, labelStart, labelEnd);
  if (!target) return false;
  if (!silent) {
    const align = defaultAlign(optionsOf(md));
    const content = src.slice(labelStart, labelEnd);
    const children = parseContent(state, content);
    const token: Token = Object.assign(state.push('image', 'img', 0), { content, children });
    token.attrs = [
      ['src', target.src],
      ['alt', ''],
    ];
    if (target.origin) token.attrPush(['data-origin-src', target.origin]);
    const params = parseImageParams(target.params, align) ?? (align ? [['data-align', align] as [string, string]] : []);
    for (const attribute of params) token.attrPush(attribute);
    if (target.title) token.attrPush(['title', target.title]);
  }
  state.pos = target.end;
  return true;
};

/** An image alone on its line is a figure. */
export const renderRuleImage: RenderRule = (tokens, index, options, env, renderer) => {
  const token = tokens[index];
  token.attrSet('alt', renderer.renderInlineAsText(token.children ?? [], options, env));
  const isBreak = (neighbour?: Token) => !neighbour || neighbour.type === 'softbreak';
  if (isBreak(tokens[index - 1]) && isBreak(tokens[index + 1])) return renderFigure(tokens, index, options, env, renderer);
  token.attrs = (token.attrs ?? []).filter(([name]) => name !== 'data-align');
  return renderer.renderToken(tokens, index, options);
};
