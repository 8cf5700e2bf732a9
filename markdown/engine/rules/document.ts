import { type BlockRule, decline, type InlineRule } from '../framework';

export const separatingSpan: BlockRule = decline;
export const abstractBlock: BlockRule = decline;
export const pageBreaksBlock: BlockRule = decline;
export const pageBreaks: InlineRule = decline;
export const textAuthor: InlineRule = decline;
