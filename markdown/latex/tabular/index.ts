import { renderDiagBoxItem, renderDiagbox } from './diagonal-cells';
import { InlineDecimal, renderTabularInline } from './render-table';

export { BeginTabular } from './block-rule';
export { inlineDiagbox } from './diagonal-cells';
export { inlineDecimalParse, inlineTabular } from './inline-rule';
export const tabularRenderers = {
  tabular: renderTabularInline,
  tabular_inline: renderTabularInline,
  inline_decimal: InlineDecimal,
  slashbox: renderDiagbox,
  backslashbox: renderDiagbox,
  diagbox_item: renderDiagBoxItem,
};
