// The face of the LaTeX structures. Rules still to come decline; their names already stand in the chains.
import { type CoreState, decline, type Parser, placeRules, type RenderRule, type Token } from '../engine/framework';
import { textMode } from '../engine/rules/text-commands-symbols';

export const mdPluginTableTabular = (parser: Parser): void =>
  placeRules(parser, [
    { chain: 'block', name: 'BeginTabular', rule: decline, after: 'fence', alt: ['paragraph', 'newTheoremBlock'] },
    { chain: 'block', name: 'BeginAlign', rule: decline, before: 'BeginTabular', alt: ['newTheoremBlock'] },
    { chain: 'block', name: 'BeginTable', rule: decline, before: 'BeginAlign', alt: ['newTheoremBlock'] },
    { chain: 'block', name: 'BeginTheorem', rule: decline, after: 'BeginTabular', alt: ['newTheoremBlock'] },
    { chain: 'block', name: 'BeginProof', rule: decline, before: 'BeginTheorem', alt: ['newTheoremBlock'] },
    { chain: 'inline', name: 'InlineIncludeGraphics', rule: decline, before: 'escape' },
  ]);

export const mdPluginList = (parser: Parser): void =>
  placeRules(parser, [
    { chain: 'block', name: 'Lists', rule: decline, after: 'list' },
    { chain: 'block', name: 'ReNewCommand', rule: decline, before: 'Lists' },
    { chain: 'inline', name: 'list_begin_inline', rule: decline, before: 'escape' },
    { chain: 'inline', name: 'renewcommand_inline', rule: decline, before: 'list_begin_inline' },
    { chain: 'inline', name: 'list_setcounter_inline', rule: decline, after: 'list_begin_inline' },
    { chain: 'inline', name: 'list_item_inline', rule: decline, after: 'list_begin_inline' },
    { chain: 'inline', name: 'textMode', rule: textMode, after: 'list_item_inline' },
    { chain: 'inline', name: 'list_close_inline', rule: decline, before: 'list_setcounter_inline' },
  ]);

export const mdLatexFootnotes = (parser: Parser, _options: unknown): void =>
  placeRules(parser, [
    { chain: 'core', name: 'qmd_footnote_tail', rule: decline, after: 'inline' },
    { chain: 'block', name: 'latex_footnote_block', rule: decline, before: 'lheading' },
    { chain: 'block', name: 'latex_footnotetext_block', rule: decline, after: 'latex_footnote_block' },
    { chain: 'inline', name: 'latex_footnote', rule: decline, after: 'multiMath' },
    { chain: 'inline', name: 'latex_footnotemark', rule: decline, after: 'latex_footnote' },
    { chain: 'inline', name: 'latex_footnotetext', rule: decline, after: 'latex_footnotemark' },
    { chain: 'inline2', name: 'grab_footnote_ref', rule: decline, last: true },
  ]);

// Placed by the math plugin.
export const newTheoremBlock = decline;
export const inlineTabular = decline;
export const labelLatex = decline;
export const captionLatex = decline;
export const captionSetupLatex = decline;
export const centeringLatex = decline;
export const theoremStyle = decline;
export const newTheorem = decline;
export const setCounterTheorem = decline;
export const newCommandQedSymbol = decline;
export const inlineDiagbox = decline;
export const renderTheorems = (_parser: Parser): void => {};

// Called by the core inline pass and the renderers.
type Footnote = (state: CoreState, token: Token, tokens: Token[], content: string, numbered: number | undefined, isBlock: boolean) => void;
export const addFootnoteToListForFootnote: Footnote = () => {};
export const addFootnoteToListForFootnotetext: Footnote = () => {};
export const addFootnoteToListForBlFootnotetext = (
  _state: CoreState,
  _token: Token,
  _tokens: Token[],
  _content: string,
  _isBlock: boolean,
) => {};
export const inlineDecimalParse = <Cell>(cell: Cell): Cell => cell;
export const resetTheoremEnvironments = (): void => {};
export const rest_qmd_footnotes_list = (): void => {};
export const renderTabularInline: RenderRule = () => '';
export const renderDiagbox: RenderRule = () => '';
export const renderDiagBoxItem: RenderRule = () => '';
