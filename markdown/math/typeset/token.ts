import type { InlineState, Token } from '../../engine/framework';
import { addIntoLabelsList, eLabelType } from '../../engine/labels';
import type { ParserOptions } from '../../engine/options';
import { csvSeparatorsDef, mdSeparatorsDef, tsvSeparatorsDef } from '../../engine/scan/patterns';
import { getWidthFromDocument } from '../../engine/text';
import { envArraysShouldBeFlattenInTSV } from '../convert/ascii';
import { MathEngine, type TypesetResult } from './facade';
import { formatMathEngineError } from './log-error';
import type { ConversionOptions } from './math-data';

export const containerWidth = ({ width }: ParserOptions): number => (width && width > 0 ? width : getWidthFromDocument(1200));

/** How a formula in a table cell is written for the texts of the table. */
function cellFormats({ math_env, isSubTable }: Token, { outMath = {} }: ParserOptions) {
  const isTable = envArraysShouldBeFlattenInTSV.includes(math_env);
  return {
    ...{ showStyle: false, extraBrackets: true, isSubTable },
    tableToTsv: isTable && !!outMath.include_tsv,
    tableToCsv: isTable && !!outMath.include_csv,
    tableToMd: isTable && !!outMath.include_table_markdown,
    ...{ tsv_separators: { ...tsvSeparatorsDef }, csv_separators: { ...csvSeparatorsDef }, md_separators: { ...mdSeparatorsDef } },
  };
}

function typesetToken(token: Token, options: ParserOptions, firstNumber: number): TypesetResult {
  const { outMath = {}, mathEngine, forDocx, forPptx, accessibility, nonumbers } = options;
  const common: ConversionOptions = {
    ...{ display: token.type !== 'inline_math', metric: { cwidth: containerWidth(options) }, outMath, accessibility, nonumbers },
  };
  if (token.type === 'display_mathML' || token.type === 'inline_mathML') return MathEngine.TypesetMathML(token.content, common);
  // The count stays where it is; labels of the formula before are gone.
  MathEngine.Reset(firstNumber);
  if (!token.return_asciimath) return MathEngine.Typeset(token.content, { ...common, mathEngine, forDocx, forPptx });
  return MathEngine.TypesetSvgAndAscii(token.content, {
    ...common,
    mathEngine,
    outMath: { ...outMath, optionAscii: cellFormats(token, options) },
  });
}

/** Registers a formula's labels. They share one id, as the formula is one element. */
function registerLabels(state: InlineState, labels: NonNullable<TypesetResult['labels']>, id: string): void {
  for (const [key, { tag, id: tagId }] of Object.entries(labels)) {
    const tagChildrenTokens: Token[] = [];
    state.md.inline.parse(tag, state.md, state.env, tagChildrenTokens);
    addIntoLabelsList({ key, id, tag, tagId, tagChildrenTokens, type: eLabelType.equation });
  }
}

/** Typesets a formula of the text and keeps the results, its numbers and its labels on the token. */
export function convertMathToHtml(state: InlineState, token: Token, options: ParserOptions): Token {
  const first = MathEngine.GetLastEquationNumber() + 1;
  try {
    const { html, data, labels, ascii, ascii_tsv, ascii_csv, ascii_md } = typesetToken(token, options, first);
    const last = MathEngine.GetLastEquationNumber();
    const idLabels = encodeURIComponent(
      Object.keys(labels ?? {})
        .join('_')
        .replace(/\p{Surrogate}/gu, '\uFFFD'),
    );
    Object.assign(token, {
      ...{ mathEquation: html, mathData: data, widthEx: data.widthEx, heightEx: data.heightEx },
      ...(labels && { labels }),
      ...(!token.type.endsWith('_mathML') && { ascii, ascii_tsv, ascii_csv, ascii_md }),
      ...{ idLabels, number: last, begin_number: first, attrNumber: first >= last ? String(last) : `${first},${last}` },
    });
    if (labels) registerLabels(state, labels, idLabels);
  } catch (error) {
    const { message } = error as Error;
    console.error('ERROR [convertMathToHtml] MathEngine =>', message, error);
    formatMathEngineError(error, token.content, 'convertMathToHtml');
    Object.assign(token, { error: { message, error } });
  }
  return token;
}
