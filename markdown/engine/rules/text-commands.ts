import { decline, type InlineRule } from '../framework';

export const textTypes: InlineRule = decline;
export const dotfill: InlineRule = decline;
export const doubleSlashToSoftBreak: InlineRule = decline;
export const newlineToSpace: InlineRule = decline;
export const textMode: InlineRule = decline;
export { renderInlineContent } from './text-commands-content';
