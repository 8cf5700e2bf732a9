import { type CoreRule, type Parser, placeRules, rulesOf } from './framework';
import { bareAddresses } from './rules/bare-addresses';
import { linkDefinition } from './rules/link-definitions';
import { inPieces } from './rules/long-text';
import { underlinedHeading } from './rules/underlined-headings';

/**
 * Some of the framework's rules read on to the end of the text from each line, or copy it for each mark. Here they are
 * replaced, or kept from where they have nothing to do, so that twice as long a text takes twice the time.
 */
export function keepPace(parser: Parser): void {
  const quotes = rulesOf(parser, 'core').find(({ name }) => name === 'smartquotes')?.fn as CoreRule;
  placeRules(parser, [
    { chain: 'block', name: 'reference', rule: linkDefinition, at: 'reference' },
    { chain: 'block', name: 'lheading', rule: underlinedHeading, at: 'lheading' },
    { chain: 'core', name: 'linkify', rule: bareAddresses, at: 'linkify' },
    { chain: 'core', name: 'smartquotes', rule: inPieces(quotes), at: 'smartquotes' },
  ]);
}
