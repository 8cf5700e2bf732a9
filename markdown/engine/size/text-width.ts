import type { Token } from '../framework';
import { eFontType } from './font-metrics';

export const getTextWidthByTokens = (_tokens: Token[], widthEx = 0, heightEx = 0, _fontType = eFontType.normal) => ({ widthEx, heightEx });
