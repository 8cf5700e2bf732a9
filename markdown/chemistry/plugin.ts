import { decline, type Parser, placeRules } from '../engine/framework';

/** Molecules as fenced blocks and inline elements. The rules decline until the drawer is there. */
export const mdPluginChemistry = (parser: Parser, _options: unknown): void =>
  placeRules(parser, [
    { chain: 'block', name: 'smilesBlock', rule: decline, before: 'fence' },
    { chain: 'inline', name: 'smilesInline', rule: decline, before: 'html_inline' },
  ]);
