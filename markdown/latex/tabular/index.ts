import { InlineDecimal } from './render-table';

export { BeginTabular } from './block-rule';
export { inlineDiagbox, renderDiagBoxItem, renderDiagbox } from './diagonal-cells';
export { inlineDecimalParse, inlineTabular } from './inline-rule';
export { renderTabularInline } from './render-table';
export const decimalRenderers = { inline_decimal: InlineDecimal };
