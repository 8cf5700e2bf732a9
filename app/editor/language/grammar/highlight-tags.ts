import { Tag, tags } from '@lezer/highlight';

// Each is drawn like the tag it comes from, unless a theme names it.
export const blockKeywordTag = Tag.define(tags.keyword);
export const inlineKeywordTag = Tag.define(blockKeywordTag);
export const mathDelimiterTag = Tag.define(tags.keyword);
export const latexCommandTag = Tag.define(tags.tagName);
export const environmentNameTag = Tag.define(tags.macroName);
export const latexTextTag = Tag.define(tags.content);
export const latexBraceTag = Tag.define(tags.contentSeparator);
