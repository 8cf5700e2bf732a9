import type { MmlNode } from '../../typeset/engine';

/** What the handlers tell one another about a node. The marks live as long as the formula's tree. */
export type Mark =
  'flattenSup' | 'ignoreBrackets' | 'hasLastSpace' | 'isFunction' | 'isVerticalMath' | 'toTsv' | 'toCsv' | 'toMd' | 'itShouldBeFlatten';
export const setMark = (node: MmlNode | undefined | null, mark: Mark, value: boolean): void => node?.attributes?.setInherited(mark, value);
export const hasMark = (node: MmlNode | undefined | null, mark: Mark): boolean => node?.attributes?.get(mark) === true;
