export { eFontType, FontMetrics, type FontOptions, fontMetrics } from './font-metrics';
export { resetSizeCounter, setSizeCounter, size } from './size-counter';
export { getTextWidthByTokens } from './text-width';
