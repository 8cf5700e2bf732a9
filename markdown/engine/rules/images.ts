import { type BlockRule, decline, type InlineRule, type Parser, type RenderRule } from '../framework';

export const parseImageParams = (_text: string | null | undefined, _align = ''): [string, string][] | null => null;
export const imageWithSize: InlineRule = decline;
export const imageWithSizeBlock: BlockRule = decline;
export const renderRuleImage: RenderRule = (tokens, index, options, _env, renderer) => renderer.renderToken(tokens, index, options);
export const renderRuleImageBlock: RenderRule = (tokens, index, options, _env, renderer) => renderer.renderToken(tokens, index, options);
export const svgToBase64Img = (_svg = '', _id = ''): string => '';
export const mdPluginSvgToBase64 = (_parser: Parser, _options: object): void => {};
