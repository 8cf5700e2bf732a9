import type { RenderRule, Token } from '../framework';
import type { HighlightRange } from '../options';

interface Span {
  start: number;
  end: number;
}

export const sortHighlights = (a: HighlightRange, b: HighlightRange): number => a.start - b.start;
export const findPositionsInHighlights = (_ranges: HighlightRange[], _span: Span): HighlightRange[] => [];
export const mergingHighlights = (ranges: HighlightRange[]): HighlightRange[] => ranges;
export const filteredHighlightContent = <T extends Span>(pieces: T[]): T[] => pieces;
export const getStyleFromHighlight = (_range: Partial<HighlightRange>): string => '';
export const needToHighlightAll = (_token: Token): boolean => false;
export const highlightText = (token: Token, text = ''): string => text || token.content;
export const textHighlight: RenderRule = (tokens, index) => highlightText(tokens[index]);
export const codeInlineHighlight: RenderRule = (tokens, index) => highlightText(tokens[index]);
export const renderTextUrlHighlight: RenderRule = (tokens, index) => highlightText(tokens[index]);
export const captionTableHighlight: RenderRule = (tokens, index) => highlightText(tokens[index]);
