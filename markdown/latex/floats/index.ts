import { CaptionTable } from './caption';
import { IncludeGraphics } from './graphics';

export { BeginAlign } from './align-blocks';
export { InlineIncludeGraphics } from './graphics';
export { captionLatex, captionSetupLatex, centeringLatex, labelLatex } from './labels';
export { BeginTable } from './table-figure';
export const floatRenderers = { caption_table: CaptionTable, includegraphics: IncludeGraphics };
