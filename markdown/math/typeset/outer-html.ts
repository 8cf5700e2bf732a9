import { formatSource, formatSourceMML } from '../../engine/sources';
import type { FormulaFormats, MathData } from './math-data';

const hidden = (tag: string, content: string) => `<${tag} style="display: none;">${content}</${tag}>`;

const texts = [
  { tag: 'asciimath', wanted: 'include_asciimath' },
  { tag: 'latex', wanted: 'include_latex' },
  { tag: 'speech', wanted: 'include_speech' },
  { tag: 'error', wanted: 'include_error' },
] as const;

/** A formula's drawing behind its other formats, each in a hidden element. Slides show the MathML. */
export function OuterHTML(data: MathData, outMath: FormulaFormats = {}, visibleMathml = false): string {
  let html = '';
  if (outMath.include_mathml && data.mathml) {
    const mathml = formatSourceMML(data.mathml);
    html += visibleMathml ? `<mathml>${mathml}</mathml>` : hidden('mathml', mathml);
  }
  if (outMath.include_mathml_word && data.mathml_word) html += hidden('mathmlword', data.mathml_word);
  for (const { tag, wanted } of texts) {
    const text = data[tag];
    if (outMath[wanted] && text) html += (html ? '' : '\n') + hidden(tag, formatSource(text));
  }
  if (outMath.include_svg !== false && data.svg) html += (html ? '' : '\n') + data.svg;
  return html;
}
