import type { CoreState, RenderRule, Token } from '../framework';

export const highlightMathToken = (_state: CoreState, _token: Token): void => {};
export const renderMathHighlight: RenderRule = () => '';
