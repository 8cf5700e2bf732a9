import { type Parser, placeRules } from '../framework';
import { getTerminatedRules } from '../tokens';
import { abstractBlock, pageBreaks, pageBreaksBlock, separatingSpan, textAuthor } from './document';
import { addContentsLineBlock, headingSection, resetCounter } from './headings';
import { linkifyURL } from './links';
import { dotfill, doubleSlashToSoftBreak, newlineToSpace, textTypes } from './text-commands';
import { textOut, textUnderline } from './underline';

/** LaTeX text and document commands. Stands behind the math plugin, whose rules it is placed beside. */
export const mdPluginText = () => (parser: Parser) => {
  resetCounter();
  placeRules(parser, [
    { chain: 'block', name: 'headingSection', rule: headingSection, before: 'heading', alt: getTerminatedRules('headingSection') },
    { chain: 'block', name: 'addContentsLineBlock', rule: addContentsLineBlock, before: 'heading', alt: ['newTheoremBlock'] },
    { chain: 'block', name: 'separatingSpan', rule: separatingSpan, before: 'headingSection', alt: getTerminatedRules('separatingSpan') },
    { chain: 'block', name: 'abstractBlock', rule: abstractBlock, before: 'lheading', alt: getTerminatedRules('abstractBlock') },
    { chain: 'block', name: 'pageBreaksBlock', rule: pageBreaksBlock, before: 'lheading', alt: getTerminatedRules('pageBreaksBlock') },
    { chain: 'inline', name: 'textTypes', rule: textTypes, before: 'multiMath' },
    { chain: 'inline', name: 'textAuthor', rule: textAuthor, before: 'textTypes' },
    { chain: 'inline', name: 'linkifyURL', rule: linkifyURL, before: 'textTypes' },
    { chain: 'inline', name: 'pageBreaks', rule: pageBreaks, before: 'textTypes' },
    { chain: 'inline', name: 'doubleSlashToSoftBreak', rule: doubleSlashToSoftBreak, before: 'textTypes' },
    { chain: 'inline', name: 'textUnderline', rule: textUnderline, before: 'textTypes' },
    { chain: 'inline', name: 'textOut', rule: textOut, before: 'textTypes' },
    { chain: 'inline', name: 'dotfill', rule: dotfill, before: 'textTypes' },
    { chain: 'inline', name: 'newlineToSpace', rule: newlineToSpace, before: 'newline' },
  ]);
};
