import { height, width } from '../../../formulas/geometry';
import type { Blob } from './blobs';
import type { Measures } from './stands';

/** Signs that stand before a row as a sum does, by the small ones of the same shape. */
const largeOf = new Map([
  ['\\cup', '\\bigcup'],
  ['\\cap', '\\bigcap'],
  ['\\land', '\\bigwedge'],
  ['\\lor', '\\bigvee'],
  ['\\oplus', '\\bigoplus'],
  ['\\otimes', '\\bigotimes'],
]);
/** Arrows are longer at times. */
const longOf = new Map([
  ['\\to', '\\longrightarrow'],
  ['\\leftarrow', '\\longleftarrow'],
  ['\\leftrightarrow', '\\longleftrightarrow'],
  ['\\Rightarrow', '\\Longrightarrow'],
  ['\\Leftarrow', '\\Longleftarrow'],
  ['\\Leftrightarrow', '\\Longleftrightarrow'],
  ['\\mapsto', '\\longmapsto'],
]);
/** How much larger than usual a sign is that has another name then, at least. */
const muchLarger = 1.25;
/** Bad print loses the dot. */
const withDot: Record<string, string> = { '\\imath': 'i', '\\jmath': 'j' };

/** The name of a sign by its size, too. */
export function nameOf({ tex, top, bottom, width: wide }: Measures, blob: Blob, em: number): string {
  if (height(blob) > muchLarger * (top - bottom) * em) return largeOf.get(tex) ?? withDot[tex] ?? tex;
  if (width(blob) > muchLarger * wide * em) return longOf.get(tex) ?? withDot[tex] ?? tex;
  return withDot[tex] ?? tex;
}
