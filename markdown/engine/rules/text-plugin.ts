import type { Parser } from '../framework';
import { hardBreak, softBreak } from './breaks';
import { authorRenderers } from './document-author';
import { pageBreakRenderers } from './document-page-breaks';
import { headingRenderers } from './headings';
import { contentsLineRenderers } from './headings-contents-line';
import { resetCounter } from './headings-counters';
import { renderRuleImage, renderRuleImageBlock } from './images';
import { linkRenderers, strikeThroughRenderers } from './links';
import { renderReference } from './references';
import { textStyleRenderers } from './text-commands';
import { breakRenderers } from './text-commands-breaks';
import { iconRenderers } from './text-commands-symbols';
import { underlineRenderers } from './underline';
import { renderGeometry } from './usepackage';

/** How running text, its commands and those of the document are shown. */
export const mdPluginText = () => (parser: Parser) => {
  resetCounter();
  Object.assign(parser.renderer.rules, {
    softbreak: softBreak,
    hardbreak: hardBreak,
    image: renderRuleImage,
    image_block: renderRuleImageBlock,
    reference_note: renderReference,
    reference_note_block: renderReference,
    usepackage_geometry: renderGeometry,
    ...headingRenderers,
    ...contentsLineRenderers,
    ...authorRenderers,
    ...pageBreakRenderers,
    ...textStyleRenderers,
    ...underlineRenderers,
    ...breakRenderers,
    ...iconRenderers,
    ...linkRenderers,
    ...strikeThroughRenderers,
  });
};
