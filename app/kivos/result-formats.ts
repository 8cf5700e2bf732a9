import { formatSourceHtmlWord, formatSourceMML, parseMarkdownByElement } from 'markdown/page';

/** In the order in which they are offered. */
export enum KivoExportFormat {
  latex = 'latex',
  asciimath = 'asciimath',
  mathml = 'mathml',
  mathmlword = 'mathmlword',
  smiles = 'smiles',
  cxsmiles = 'cxsmiles',
  mol = 'mol',
  inchi = 'inchi',
  inchi_key = 'inchi_key',
  tsv = 'tsv',
  table_markdown = 'table-markdown',
  html = 'html',
  csv = 'csv',
}

/** One format in which a rendered kivo can be copied. */
export interface KivoResultFormat {
  format: KivoExportFormat;
  title: string;
  /** On one line. */
  subTitle: string;
  value: string;
  /** What is copied. */
  source: string;
  /** Saved as a file, not copied. */
  hidden: boolean;
}

const parse = (html: string) => new DOMParser().parseFromString(html, 'text/html').body;

/** A table without the other formats of itself that it carries. */
function plainTable(html: string): string {
  const table = parse(html).querySelector('table.tabular');
  const carried = table?.querySelectorAll('tsv, table-markdown, csv');
  if (!table || !carried?.length) return html;
  for (const element of carried) element.remove();
  return table.outerHTML;
}

const formats: Record<KivoExportFormat, { title: string; source?: (value: string) => string }> = {
  latex: { title: '' },
  asciimath: { title: 'AsciiMath' },
  mathml: { title: 'MathML', source: formatSourceMML },
  mathmlword: { title: 'MathML (MS Word) - Desktop only', source: (value) => formatSourceHtmlWord(value) },
  smiles: { title: 'SMILES' },
  cxsmiles: { title: 'CXSMILES' },
  mol: { title: 'MOL' },
  inchi: { title: 'InChI' },
  inchi_key: { title: 'InChI key' },
  tsv: { title: 'TSV' },
  'table-markdown': { title: 'Markdown' },
  html: { title: 'HTML', source: plainTable },
  csv: { title: 'CSV' },
};

/** Null for an empty one, unless a list of all formats is wanted. */
export function makeKivoResultFormat(format: KivoExportFormat, value: string, keepEmpty = false): KivoResultFormat | null {
  const { title, source: sourceOf } = formats[format];
  const source = value && sourceOf ? sourceOf(value) : value;
  if (!source && !keepEmpty) return null;
  return { format, title, subTitle: value.replace(/[\r\n]/g, ''), value, source, hidden: format === KivoExportFormat.csv };
}

/** The order in which the list of a kivo's formats is made. */
const listed = [...Object.values(KivoExportFormat).filter((format) => !['latex', 'html', 'csv'].includes(format)), 'csv', 'html'];

/** Rendered formulas, tables and molecules carry their other formats in hidden elements. */
export function parseKivoResultFormats(html: string): KivoResultFormat[] {
  const found = html ? parseMarkdownByElement(parse(html)) : null;
  return listed.flatMap((format) => {
    const value = found?.find(({ type }) => type === format)?.value;
    return (value !== undefined && makeKivoResultFormat(format as KivoExportFormat, value)) || [];
  });
}
