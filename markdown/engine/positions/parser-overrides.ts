import type { Parser } from '../framework';

export const trackSourcePositions = (_parser: Parser): void => {};
