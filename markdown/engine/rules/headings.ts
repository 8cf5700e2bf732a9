import { type BlockRule, decline, type InlineRule } from '../framework';

export const headingSection: BlockRule = decline;
export const addContentsLineBlock: BlockRule = decline;
export const setCounterSection: InlineRule = decline;
export { resetCounter, resetTextCounter, setTextCounterSection } from './headings-counters';
