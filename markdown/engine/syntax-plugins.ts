import deflist from 'markdown-it-deflist';
import footnote from 'markdown-it-footnote';
import ins from 'markdown-it-ins';
import mark from 'markdown-it-mark';
import sub from 'markdown-it-sub';
import sup from 'markdown-it-sup';
import type { Parser } from './framework';
import type { MarkdownToHtmlOptions } from './options';
import { mdPluginCollapsible } from './rules/collapsible';
import { emoji } from './rules/emoji';
import { pipeTables } from './rules/pipe-table/table';

/** The syntax that the dialect shares with others. Superscript after subscript, and marked before inserted text, gives the chains their order. */
export function installSharedSyntax(parser: Parser, { isDisableEmoji, isDisableEmojiShortcuts }: MarkdownToHtmlOptions): void {
  parser.use(pipeTables);
  parser.use(footnote);
  for (const plugin of [sub, sup, deflist, mark]) parser.use(plugin);
  parser.use(mdPluginCollapsible);
  parser.use(ins);
  if (!isDisableEmoji) parser.use(emoji, { withShortcuts: !isDisableEmojiShortcuts });
}
