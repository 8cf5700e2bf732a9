import { decline, type InlineRule } from '../framework';

export const linkifyURL: InlineRule = decline;
