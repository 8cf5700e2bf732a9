import type { Token } from './framework';
import { withLeaderLines } from './leader-lines';
import { CLOSING_STYLE_TOKENS, INLINE_ELEMENT_TOKENS, OPENING_STYLE_TOKENS, terminatedRules } from './scan/patterns';

type Attribute = [name: string, value: string];

/** Sets an attribute; a new one is written before all others. */
export function attrSetToBegin(attrs: Attribute[] | null | undefined, name: string, value: string): Attribute[] {
  const list = attrs ?? [];
  const present = list.find((pair) => pair[0] === name);
  if (present) present[1] = value;
  else list.unshift([name, value]);
  return list;
}

/** Marks a block that holds an inline token of the given type. A pair that is already there is added once more. */
export function addAttributesToParentTokenByType(
  parentToken: Token,
  inlineToken: Token,
  childType: string,
  pair: Attribute,
  test?: RegExp,
): void {
  try {
    if (!inlineToken.content || !inlineToken.children?.length) return;
    if (test && !test.test(inlineToken.content)) return;
    if (inlineToken.children.some((child) => child.type === childType)) parentToken.attrPush(pair);
  } catch (error) {
    console.log('[QMD]=>[addAttributesToParentTokenByType]=>ERROR=>', error);
  }
}

/** Lets the style sheet stretch a block that holds dotted leaders, and end them where text follows. */
export function addAttributesToParentToken(parentToken: Token, inlineToken: Token): void {
  try {
    if (!inlineToken.content || !inlineToken.children?.length) return;
    addAttributesToParentTokenByType(parentToken, inlineToken, 'dotfill', ['data-has-dotfill', 'true'], /\\dotfill/);
    inlineToken.children = withLeaderLines(inlineToken.children, !parentToken.hidden);
  } catch (error) {
    console.log('[QMD]=>[addAttributesToParentToken]=>ERROR=>', error);
  }
}

const isInlineMath = (token: Token) => token.type === 'inline_math' || token.type === 'inline_mathML';

/** Whether a formula stands in running text; Word sets such formulas differently. */
export function isMathInText(tokens: Token[], index: number, options: { forDocx?: boolean }): boolean {
  try {
    if (!options?.forDocx || index < 0 || index >= tokens.length) return false;
    const token = tokens[index];
    if (!isInlineMath(token)) return false;
    if (token.attrGet('data-math-in-text')) return true;
    if (index > 0 && INLINE_ELEMENT_TOKENS.includes(tokens[index - 1].type)) return true;
    const next = tokens.slice(index + 1).find(({ type }) => !CLOSING_STYLE_TOKENS.includes(type));
    return !!next && (OPENING_STYLE_TOKENS.includes(next.type) || INLINE_ELEMENT_TOKENS.includes(next.type));
  } catch (error) {
    console.log('[QMD][isMathInText]=>[ERROR]=>', error);
    return false;
  }
}

export function applyAttrToMathml(html: string, attributeText: string, options: { forDocx?: boolean }): string {
  if (!options?.forDocx || !attributeText) return html;
  return html.replace(/<(mathmlword|mathml)(?=[\s>])/g, (_tag, name) => `<${name} ${attributeText}`);
}

export function applyAttrToInlineMath(tokens: Token[], name: string, value: string): void {
  for (const token of tokens) if (isInlineMath(token)) token.attrSet(name, value);
}

/** The chains that a block rule joins; a copy, since the framework keeps the list it is given. */
export const getTerminatedRules = (ruleName: string): string[] => [...(terminatedRules[ruleName]?.terminated ?? [])];
