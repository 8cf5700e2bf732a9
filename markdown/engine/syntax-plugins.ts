import deflist from 'markdown-it-deflist';
import footnote from 'markdown-it-footnote';
import ins from 'markdown-it-ins';
import mark from 'markdown-it-mark';
import sub from 'markdown-it-sub';
import sup from 'markdown-it-sup';
import { type InlineRule, type Parser, placeRules, rulesOf } from './framework';
import type { MarkdownToHtmlOptions } from './options';
import { mdPluginCollapsible } from './rules/collapsible';
import { emoji } from './rules/emoji';
import { pipeTables } from './rules/pipe-table/table';
import { nextIndexOf } from './scan/next-index';

/** The plugin reads on to the end of the text from each "[^" that is never closed. No label is longer than those of links may be. */
function limitNoteLabels(parser: Parser): void {
  const reference = rulesOf(parser, 'inline').find(({ name }) => name === 'footnote_ref')?.fn as InlineRule;
  const rule: InlineRule = (state, silent) => {
    if (state.src[state.pos] !== '[') return false;
    const end = nextIndexOf(state.src, ']', state.pos);
    return end > 0 && end - state.pos < 1000 && reference(state, silent);
  };
  placeRules(parser, [{ chain: 'inline', name: 'footnote_ref', rule, at: 'footnote_ref' }]);
}

/** The syntax that the dialect shares with others. Superscript after subscript, and marked before inserted text, gives the chains their order. */
export function installSharedSyntax(parser: Parser, { isDisableEmoji, isDisableEmojiShortcuts }: MarkdownToHtmlOptions): void {
  parser.use(pipeTables);
  parser.use(footnote);
  limitNoteLabels(parser);
  for (const plugin of [sub, sup, deflist, mark]) parser.use(plugin);
  parser.use(mdPluginCollapsible);
  parser.use(ins);
  if (!isDisableEmoji) parser.use(emoji, { withShortcuts: !isDisableEmojiShortcuts });
}
