import { type BlockRule, decline } from '../framework';

export const qmdHtmlBlock: BlockRule = decline;
