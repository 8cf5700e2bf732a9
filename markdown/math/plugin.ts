import { coreInline } from '../engine/core-inline';
import { optionsOf, type Parser, type Placement, placeRules } from '../engine/framework';
import { qmdHtmlBlock } from '../engine/html/blocks';
import { html_inline_full_tag, qmdHtmlInline2 } from '../engine/html/inline';
import { getDisableRuleTypes } from '../engine/rule-switches';
import { hardBreak, softBreak } from '../engine/rules/breaks';
import { fenceBlock } from '../engine/rules/fence';
import { setCounterSection } from '../engine/rules/headings-setcounter';
import { imageWithSize, imageWithSizeBlock, renderRuleImage, renderRuleImageBlock } from '../engine/rules/images';
import { refInsideMathDelimiter, refsInline } from '../engine/rules/references';
import { getTerminatedRules } from '../engine/tokens';
import {
  captionLatex,
  captionSetupLatex,
  centeringLatex,
  inlineDiagbox,
  inlineTabular,
  labelLatex,
  newCommandQedSymbol,
  newTheorem,
  newTheoremBlock,
  renderTheorems,
  setCounterTheorem,
  theoremStyle,
} from '../latex';
import { inlineQmdIcon } from './icons/text-icon';
import { installMathRenderers } from './render';
import { asciiMath, backtickAsAsciiMath } from './rules/ascii-math';
import { codeBlock } from './rules/indented-code';
import { inlineMathML, mathMLBlock } from './rules/mathml';
import { multiMath } from './rules/multi-math';
import { paragraphDiv } from './rules/paragraph';
import { simpleMath } from './rules/simple-math';
import { svgBlock } from './rules/svg-block';
import { usepackage } from './rules/usepackage';

type Options = ReturnType<typeof optionsOf>;
type Step = Placement & { when?: (options: Options) => boolean };

const alt = getTerminatedRules;
const matchesTags = ({ htmlDisableTagMatching }: Options) => !htmlDisableTagMatching;

/**
 * Where the rules of the dialect enter the chains, first to last. Each goes beside a rule as the chain stands at that moment.
 * The order decides which syntax wins where several could match, so a new rule needs its place here.
 */
const steps: Step[] = [
  {
    chain: 'block',
    name: 'html_block',
    rule: qmdHtmlBlock,
    at: 'html_block',
    alt: ['paragraph', 'reference', 'blockquote'],
    when: matchesTags,
  },
  { chain: 'block', name: 'svg_block', rule: svgBlock, before: 'html_block', alt: alt('svg_block') },
  {
    ...{ chain: 'block', name: 'image_with_size_block', rule: imageWithSizeBlock, after: 'fence', alt: alt('image_with_size_block') },
    when: ({ forPptx }) => !!forPptx,
  },
  { chain: 'block', name: 'paragraphDiv', rule: paragraphDiv, before: 'paragraph' },
  {
    ...{ chain: 'block', name: 'code', rule: codeBlock, at: 'code' },
    when: ({ enableCodeBlockRuleForLatexCommands }) => !enableCodeBlockRuleForLatexCommands,
  },
  { chain: 'block', name: 'fence', rule: fenceBlock, at: 'fence', alt: alt('fence'), when: ({ previewUuid }) => !!previewUuid },
  { chain: 'block', name: 'newTheoremBlock', rule: newTheoremBlock, before: 'ReNewCommand', alt: alt('newTheoremBlock') },
  { chain: 'inline', name: 'usepackage', rule: usepackage, before: 'escape' },
  { chain: 'block', name: 'mathMLBlock', rule: mathMLBlock, before: 'html_block', alt: alt('mathMLBlock') },
  { chain: 'inline', name: 'mathML', rule: inlineMathML, before: 'html_inline' },
  { chain: 'inline', name: 'html_inline_full_tag', rule: html_inline_full_tag, before: 'html_inline' },
  { chain: 'inline', name: 'multiMath', rule: multiMath, before: 'escape' },
  { chain: 'inline', name: 'refsInline', rule: refsInline, before: 'multiMath' },
  { chain: 'inline', name: 'inlineTabular', rule: inlineTabular, before: 'multiMath' },
  { chain: 'inline', name: 'labelLatex', rule: labelLatex, before: 'multiMath' },
  { chain: 'inline', name: 'captionLatex', rule: captionLatex, before: 'multiMath' },
  { chain: 'inline', name: 'captionSetupLatex', rule: captionSetupLatex, before: 'multiMath' },
  { chain: 'inline', name: 'centeringLatex', rule: centeringLatex, before: 'multiMath' },
  { chain: 'inline', name: 'theoremStyle', rule: theoremStyle, before: 'multiMath' },
  { chain: 'inline', name: 'newTheorem', rule: newTheorem, before: 'multiMath' },
  { chain: 'inline', name: 'setCounterTheorem', rule: setCounterTheorem, before: 'multiMath' },
  { chain: 'inline', name: 'setCounterSection', rule: setCounterSection, before: 'setCounterTheorem' },
  { chain: 'inline', name: 'newCommandQedSymbol', rule: newCommandQedSymbol, before: 'renewcommand_inline' },
  { chain: 'inline', name: 'simpleMath', rule: simpleMath, last: true },
  { chain: 'inline', name: 'inlineQmdIcon', rule: inlineQmdIcon, before: 'escape' },
  { chain: 'inline', name: 'inlineDiagbox', rule: inlineDiagbox, before: 'escape' },
  { chain: 'inline', name: 'refs', rule: refInsideMathDelimiter, before: 'multiMath' },
  { chain: 'inline', name: 'asciiMath', rule: asciiMath, before: 'multiMath' },
  { chain: 'inline', name: 'backtickAsAsciiMath', rule: backtickAsAsciiMath, before: 'asciiMath' },
  { chain: 'inline', name: 'image', rule: imageWithSize, at: 'image' },
  { chain: 'inline2', name: 'html_inline2', rule: qmdHtmlInline2, last: true, when: matchesTags },
  {
    ...{ chain: 'core', name: 'inline', rule: coreInline, at: 'inline' },
    when: ({ renderOptions }) => !getDisableRuleTypes(renderOptions).includes('latex'),
  },
];

/** Mathematics, and the point at which most other rules of the dialect are placed. Lists come before it: two rules stand beside theirs. */
export const mdPluginMathEngine =
  (delimiters: object = {}) =>
  (parser: Parser): void => {
    parser.set({
      ...{
        beforeMath: '',
        afterMath: '',
        beforeInlineMath: '\\(',
        afterInlineMath: '\\)',
        beforeDisplayMath: '\\[',
        afterDisplayMath: '\\]',
      },
      ...delimiters,
    } as object);
    placeRules(
      parser,
      steps.filter(({ when }) => !when || when(optionsOf(parser))),
    );
    installMathRenderers(parser);
    Object.assign(parser.renderer.rules, {
      softbreak: softBreak,
      hardbreak: hardBreak,
      image: renderRuleImage,
      image_block: renderRuleImageBlock,
    });
    renderTheorems(parser);
  };
