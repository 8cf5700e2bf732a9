import { formatSource, formatSourceHtml, formatSourceHtmlWord, formatSourceMML } from '../../../engine/sources';

export enum eMathType {
  latex = 'latex',
  asciimath = 'asciimath',
  mathml = 'mathml',
  mathmlword = 'mathmlword',
  tsv = 'tsv',
  csv = 'csv',
  table_markdown = 'table-markdown',
  smiles = 'smiles',
}

interface Format {
  title: string;
  /** The value as HTML, to be kept in the menu. */
  keep: (value: string) => string;
  /** The text to copy, from what was kept. */
  copy: (html: string) => string;
}

const text = (title: string, keepBlanks = false, trimCopy = !keepBlanks): Format => ({
  title,
  keep: (value) => formatSource(value, keepBlanks),
  copy: (html) => formatSourceHtml(html, !trimCopy),
});

/** The formats in the order of the menu. */
export const formats: Record<eMathType, Format> = {
  latex: text('LaTeX'),
  asciimath: text('Asciimath'),
  mathml: { title: 'Mathml', keep: formatSourceMML, copy: (html) => html },
  mathmlword: { title: 'Mathml (MS Word)', keep: (value) => value, copy: (html) => formatSourceHtmlWord(html) },
  tsv: text('TSV', true),
  csv: text('CSV', true),
  'table-markdown': text('Markdown', true, true),
  smiles: text('Smiles'),
};
export const mathExportTypes = Object.keys(formats) as eMathType[];
