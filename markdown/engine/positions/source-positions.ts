import type { CoreRule, InlineState, Parser } from '../framework';

/** A span of the source text: half-open, in UTF-16 code units. */
export interface Positions {
  start: number;
  end: number;
  start_content?: number;
  end_content?: number;
}

export const textCollapse = (_state: InlineState): boolean => false;

export const setPositions: CoreRule = () => {};

export const mdSetPositionsAndHighlight = (_parser: Parser, _options: Record<string, unknown>): void => {};
