import type { BlockRule, Parser } from '../framework';

/** The fence rule for text with a viewer's position marks. */
export const fenceBlock: BlockRule = () => false;

export const mdPluginHighlightCode = (_parser: Parser, _options: { auto?: boolean; code?: boolean }): void => {};
