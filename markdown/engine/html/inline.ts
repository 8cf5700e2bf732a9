import { decline, type InlineRule, type PostInlineRule } from '../framework';

export const html_inline_full_tag: InlineRule = decline;
export const qmdHtmlInline2: PostInlineRule = decline;
