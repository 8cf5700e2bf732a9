import type { Renderer, Token } from '../framework';

export const renderInlineContent = (_token: Token, _options: unknown, _env: unknown, _renderer: Renderer): string => '';
