import { type CoreState, decline, type RenderRule, type Token } from '../../engine/framework';

export const qmd_footnote_tail = decline;
export const latex_footnote_block = decline;
export const latex_footnotetext_block = decline;
export const latex_footnote = decline;
export const latex_footnotemark = decline;
export const latex_footnotetext = decline;
export const grab_footnote_ref = decline;
export const footnoteRenderers: Record<string, RenderRule> = {};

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
export const rest_qmd_footnotes_list = (): void => {};
