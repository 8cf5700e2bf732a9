import { decline, type RenderRule } from '../../engine/framework';

export const Lists = decline;
export const ReNewCommand = decline;
export const list_begin_inline = decline;
export const list_item_inline = decline;
export const list_close_inline = decline;
export const list_setcounter_inline = decline;
export const reNewCommandInLine = decline;
export const listRenderers: Record<string, RenderRule> = {};
