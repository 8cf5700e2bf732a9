import { type Parser, rulesOf } from './framework';
import type { MarkdownToHtmlOptions, RenderSwitches } from './options';
import { type QmdRule, type QmdRuleType, qmdRuleList } from './registry';
import { renderOptionsDef } from './scan/patterns';

const referenceRules = ['refs', 'refsInline'];
const footnoteRules = [
  'qmd_footnote_tail',
  'latex_footnote_block',
  'latex_footnotetext_block',
  'latex_footnote',
  'latex_footnotemark',
  'latex_footnotetext',
  'grab_footnote_ref',
  'footnote_tail',
  'footnote_def',
  'footnote_inline',
  'footnote_ref',
];

/** The rule families that the switches turn off. */
export function getDisableRuleTypes(renderOptions: RenderSwitches | null | undefined): QmdRuleType[] {
  const {
    enable_markdown = renderOptionsDef.enable_markdown,
    enable_latex = renderOptionsDef.enable_latex,
    enable_markdown_qmd_extensions = renderOptionsDef.enable_markdown_qmd_extensions,
  } = renderOptions ?? {};
  const types: QmdRuleType[] = [];
  if (!enable_markdown) types.push('markdown', 'chem', 'html', 'asciiMath', 'mathML');
  else if (!enable_markdown_qmd_extensions) types.push('chem', 'asciiMath', 'mathML');
  if (!enable_latex) types.push('latex', 'math', 'simpleMath');
  return types;
}

const holds = (parser: Parser, { rule, name }: QmdRule) => rulesOf(parser, rule).some((held) => held.name === name);

/** The rules of the families that are off, by name; a name that stands in two chains can come twice. */
export function getListRulesToDisable(parser: Parser, renderOptions: RenderSwitches | null | undefined): string[] {
  const types = getDisableRuleTypes(renderOptions);
  return qmdRuleList.filter((entry) => types.includes(entry.type) && holds(parser, entry)).map((entry) => entry.name);
}

/** Adds the names that the registry knows and the parser holds. */
export function applyRulesToDisableRules(parser: Parser, names: string[], disableRules: string[]): string[] {
  for (const name of names) {
    const entry = qmdRuleList.find((rule) => rule.name === name);
    if (entry && holds(parser, entry) && !disableRules.includes(name)) disableRules.push(name);
  }
  return disableRules;
}

export const applyRefRulesToDisableRules = (parser: Parser, disableRules: string[]): string[] =>
  applyRulesToDisableRules(parser, referenceRules, disableRules);

export const applyFootnoteRulesToDisableRules = (parser: Parser, disableRules: string[]): string[] =>
  applyRulesToDisableRules(parser, footnoteRules, disableRules);

export function getListToDisableByOptions(parser: Parser, options: MarkdownToHtmlOptions): string[] {
  const disableRules = getListRulesToDisable(parser, options.renderOptions);
  if (options.isDisableRefs) applyRefRulesToDisableRules(parser, disableRules);
  if (options.isDisableFootnotes) applyFootnoteRulesToDisableRules(parser, disableRules);
  return disableRules;
}
