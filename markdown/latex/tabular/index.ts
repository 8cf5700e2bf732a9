import { decline, type RenderRule } from '../../engine/framework';

export const BeginTabular = decline;
export const inlineTabular = decline;
export const inlineDiagbox = decline;
export const inlineDecimalParse = <Cell>(cell: Cell): Cell => cell;
export const renderTabularInline: RenderRule = () => '';
export const renderDiagbox: RenderRule = () => '';
export const renderDiagBoxItem: RenderRule = () => '';
export const decimalRenderers: Record<string, RenderRule> = {};
