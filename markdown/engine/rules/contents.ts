import type { Parser } from '../framework';

export const clearSlugsTocItems = (): void => {};

export const mdPluginAnchor = (_parser: Parser, _options?: { level?: number | number[] }): void => {};

export const mdPluginTOC = (_parser: Parser, _options?: Record<string, unknown>): void => {};
