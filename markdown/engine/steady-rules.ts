import { type BlockRule, type CoreRule, type Parser, placeRules, rulesOf } from './framework';
import type { RuleChain } from './registry';
import { linkDefinition } from './rules/link-definitions';
import { findAddressesInPieces, inPieces } from './rules/long-text';
import { onlyWhereTablesBegin } from './rules/pipe-tables';
import { underlinedHeading } from './rules/underlined-headings';

/**
 * Some of the framework's rules read on to the end of the text from each line, or copy it for each mark. Here they are
 * replaced, or kept from where they have nothing to do, so that twice as long a text takes twice the time.
 */
export function keepPace(parser: Parser): void {
  const present = (chain: RuleChain, name: string) => rulesOf(parser, chain).find((rule) => rule.name === name)?.fn as unknown;
  const table = onlyWhereTablesBegin(present('block', 'table') as BlockRule);
  placeRules(parser, [
    { chain: 'block', name: 'table', rule: table, at: 'table', alt: ['paragraph', 'reference'] },
    { chain: 'block', name: 'reference', rule: linkDefinition, at: 'reference' },
    { chain: 'block', name: 'lheading', rule: underlinedHeading, at: 'lheading' },
    { chain: 'core', name: 'smartquotes', rule: inPieces(present('core', 'smartquotes') as CoreRule), at: 'smartquotes' },
  ]);
  findAddressesInPieces(parser);
}
