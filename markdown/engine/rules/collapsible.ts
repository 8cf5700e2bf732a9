import type { Parser } from '../framework';

export const mdPluginCollapsible = (_parser: Parser): void => {};
