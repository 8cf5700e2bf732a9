import { type Parser, type Placement, placeRules } from '../framework';
import { textCollapse } from '../positions/source-positions';
import { getTerminatedRules } from '../tokens';
import { abstractBlock } from './document-abstract';
import { authorRenderers, textAuthor } from './document-author';
import { pageBreakRenderers, pageBreaks, pageBreaksBlock } from './document-page-breaks';
import { separatingSpan } from './document-separating-span';
import { headingRenderers, headingSection } from './headings';
import { addContentsLineBlock, contentsLineRenderers } from './headings-contents-line';
import { resetCounter } from './headings-counters';
import { linkifyURL, linkRenderers, strikeThroughRenderers } from './links';
import { textStyleRenderers, textTypes } from './text-commands';
import { breakRenderers, dotfill, doubleSlashToSoftBreak, newlineToSpace } from './text-commands-breaks';
import { iconRenderers } from './text-commands-symbols';
import { textOut, textUnderline, underlineRenderers } from './underline';

const rules: Placement[] = [
  { chain: 'block', name: 'headingSection', rule: headingSection, before: 'heading' },
  { chain: 'block', name: 'addContentsLineBlock', rule: addContentsLineBlock, before: 'heading' },
  { chain: 'block', name: 'separatingSpan', rule: separatingSpan, before: 'headingSection' },
  { chain: 'block', name: 'abstractBlock', rule: abstractBlock, before: 'lheading' },
  { chain: 'block', name: 'pageBreaksBlock', rule: pageBreaksBlock, before: 'lheading' },
  { chain: 'inline', name: 'textTypes', rule: textTypes, before: 'multiMath' },
  { chain: 'inline', name: 'textAuthor', rule: textAuthor, before: 'textTypes' },
  { chain: 'inline', name: 'linkifyURL', rule: linkifyURL, before: 'textTypes' },
  { chain: 'inline', name: 'pageBreaks', rule: pageBreaks, before: 'textTypes' },
  { chain: 'inline', name: 'doubleSlashToSoftBreak', rule: doubleSlashToSoftBreak, before: 'textTypes' },
  { chain: 'inline', name: 'textUnderline', rule: textUnderline, before: 'textTypes' },
  { chain: 'inline', name: 'textOut', rule: textOut, before: 'textTypes' },
  { chain: 'inline', name: 'dotfill', rule: dotfill, before: 'textTypes' },
  { chain: 'inline', name: 'newlineToSpace', rule: newlineToSpace, before: 'newline' },
  { chain: 'inline2', name: 'text_collapse', rule: textCollapse, at: 'text_collapse' },
];

/** LaTeX text and document commands. Stands behind the math plugin, whose rules it is placed beside. */
export const mdPluginText = () => (parser: Parser) => {
  resetCounter();
  placeRules(
    parser,
    rules.map((rule) => (rule.chain === 'block' ? { ...rule, alt: getTerminatedRules(rule.name) } : rule)),
  );
  Object.assign(parser.renderer.rules, {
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
