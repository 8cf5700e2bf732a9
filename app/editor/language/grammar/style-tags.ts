import { styleTags, Tag } from '@lezer/highlight';
import type { MarkdownConfig } from '@lezer/markdown';

/** Tags that no theme names: these marks take the colour of the text. */
export const markdownStyleTags: MarkdownConfig = {
  props: [styleTags({ CodeInfo: Tag.define('codeinfo'), HardBreak: Tag.define('hardbreak'), TaskMarker: Tag.define('taskmarker') })],
};
