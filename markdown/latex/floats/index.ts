import { decline, type RenderRule } from '../../engine/framework';

export const BeginTable = decline;
export const BeginAlign = decline;
export const InlineIncludeGraphics = decline;
export const labelLatex = decline;
export const captionLatex = decline;
export const captionSetupLatex = decline;
export const centeringLatex = decline;
export const floatRenderers: Record<string, RenderRule> = {};
