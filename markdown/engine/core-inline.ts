import type { BlockState, CoreRule } from './framework';

export const coreInline: CoreRule = () => {};

export interface SourceOffset {
  startLine?: number;
  /** The column at which the text began on its first line. */
  bMarks?: number;
}

/** Parses a text as blocks and puts copies of its tokens into the stream of the block being parsed. */
export const SetTokensBlockParse = (
  _state: BlockState,
  _text: string,
  _startLine?: number,
  _endLine?: number,
  _inlineFirst = false,
  _sourceOffset?: SourceOffset,
  _closeDivAfterFirstParagraph = false,
): void => {};
