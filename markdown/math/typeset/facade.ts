import { getSpeech } from '../speech';
import { getMathDimensions } from './dimensions';
import { type Metric, type Reader, serializeMathml, styleSheet, tags, typeset } from './engine';
import { formatMathEngineError } from './log-error';
import { markupOf } from './markup';
import type { ConversionOptions, FormulaFormats, MathData } from './math-data';
import { OuterHTML } from './outer-html';

export { OuterHTML };

const defaultMetric: Metric = { em: 16, ex: 8, cwidth: 1200, lwidth: 100000, scale: 1 };

function convert(source: string, reader: Reader, options: ConversionOptions): MathData {
  const { display = true, metric, outMath = {}, mathEngine, accessibility } = options;
  const { root, container, adaptor } = typeset(source, reader, display, { ...defaultMetric, ...metric }, !!mathEngine?.mtextInheritFont);
  const data: MathData = {};
  if (outMath.include_mathml) data.mathml = serializeMathml(root);
  if (outMath.include_svg !== false) {
    data.svg = markupOf(container);
    const { containerWidth, widthEx, heightEx, viewBoxHeight, viewBoxHeightAndDepth } = getMathDimensions(container);
    Object.assign(data, { width: containerWidth, widthEx, heightEx, height: viewBoxHeight, heightAndDepth: viewBoxHeightAndDepth });
  }
  return data;
}

/** The one way to the typesetting engine: a formula in, its drawing and its other formats out. */
export const MathEngine = {
  TexConvert(tex: string, options: ConversionOptions = {}, throwError = false): MathData {
    try {
      const data = convert(tex, 'tex', options);
      if (options.outMath?.include_latex) data.latex = tex;
      data.labels = Object.fromEntries(Object.entries(tags.allLabels).map(([name, { tag, id }]) => [name, { tag, id }]));
      return data;
    } catch (error) {
      if (throwError) throw error;
      formatMathEngineError(error, tex, 'TexConvert');
      return { error: (error as Error).message };
    }
  },
  Typeset(tex: string, options: ConversionOptions, throwError = false) {
    const data = this.TexConvert(tex, options, throwError);
    return { html: OuterHTML(data, options.outMath as FormulaFormats, options.forPptx), labels: data.labels, data: { ...data } };
  },
  AsciiMathToSvg: (ascii: string, options: ConversionOptions): string =>
    OuterHTML(convert(ascii, 'asciimath', options), options.outMath as FormulaFormats),
  Stylesheet: styleSheet,
  Reset: (n?: number | string): void => tags.reset(n ? Number(n) - 1 : 0),
  GetLastEquationNumber: (): number => tags.last,
};
