import { expect, test } from 'vitest';
import { buildParser } from './pipeline';
import { applyRulesToDisableRules, getDisableRuleTypes, getListToDisableByOptions } from './rule-switches';

test.each`
  markdown | extensions | latex    | off
  ${true}  | ${true}    | ${true}  | ${''}
  ${true}  | ${false}   | ${true}  | ${'chem asciiMath mathML'}
  ${false} | ${true}    | ${true}  | ${'markdown chem html asciiMath mathML'}
  ${true}  | ${true}    | ${false} | ${'latex math simpleMath'}
  ${false} | ${false}   | ${false} | ${'markdown chem html asciiMath mathML latex math simpleMath'}
`('families off with markdown $markdown, extensions $extensions, latex $latex', ({ markdown, extensions, latex, off }) => {
  const switches = { enable_markdown: markdown, enable_markdown_qmd_extensions: extensions, enable_latex: latex };
  expect(getDisableRuleTypes(switches).join(' ')).toBe(off);
});

test('rules are switched off by name, by group and by family, each once for a group', () => {
  const parser = buildParser({});
  expect(applyRulesToDisableRules(parser, ['deflist', 'set_positions', 'unknown', 'mark'], ['mark'])).toEqual(['mark', 'deflist']);
  const names = getListToDisableByOptions(parser, {
    isDisableRefs: true,
    isDisableFootnotes: true,
    renderOptions: { enable_latex: false },
  });
  expect(names.filter((name) => name === 'refs' || name === 'refsInline')).toHaveLength(2);
  expect(names).toEqual(expect.arrayContaining(['footnote_def', 'simpleMath', 'qmd_footnote_tail']));
  expect(getListToDisableByOptions(parser, {})).toEqual([]);
  const withoutMarkdown = getListToDisableByOptions(parser, { renderOptions: { enable_markdown: false } });
  expect(withoutMarkdown.filter((name) => name === 'strikethrough')).toHaveLength(2);
  expect(withoutMarkdown).not.toContain('paragraph');
});
