import { decline, type InlineRule } from '../framework';

export const textUnderline: InlineRule = decline;
export const textOut: InlineRule = decline;
