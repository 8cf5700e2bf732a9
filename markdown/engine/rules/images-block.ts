import { type BlockRule, optionsOf, type RenderRule, type Token } from '../framework';
import { lineText } from './document-lines';
import { defaultAlign, renderFigure } from './images-figure';
import { parseImageParams } from './images-params';

const image = /^!\[([^\]]*)\]\(([^)]*)\)(?:\s*\{([^}]+)\})?/;

/** An image at the start of a line as a block of its own, as slides need it. */
export const imageWithSizeBlock: BlockRule = (state, startLine, _endLine, silent) => {
  const match = image.exec(lineText(state, startLine));
  if (!match) return false;
  if (silent) return true;
  const [, alt, address, params] = match;
  const [, src = address.trim(), title] = /^([^\s"]+)\s+"(.*)"$/.exec(address) ?? [];
  const token: Token = state.push('image_block', 'img', 0);
  const children: Token[] = [];
  state.md.inline.parse(alt, state.md, state.env, children);
  token.attrs = [
    ['src', state.md.validateLink(state.md.normalizeLink(src)) ? src : ''],
    ['alt', ''],
    ...(title ? [['title', title] as [string, string]] : []),
    ...(parseImageParams(params?.trim(), defaultAlign(optionsOf(state.md))) ?? []),
  ];
  Object.assign(token, { content: alt, children, map: [startLine, startLine + 1] });
  state.line = startLine + 1;
  return true;
};

export const renderRuleImageBlock: RenderRule = (tokens, index, options, env, renderer) => {
  try {
    tokens[index].attrSet('alt', renderer.renderInlineAsText(tokens[index].children ?? [], options, env));
    return renderFigure(tokens, index, options, env, renderer);
  } catch (error) {
    console.log('[ERROR]=>[renderRuleImageBlock]=>e=>', error);
    return '';
  }
};
