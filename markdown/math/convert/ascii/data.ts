/** A formula as AsciiMath, and as the text of a cell of the three kinds of tables. */
export interface AsciiData {
  ascii: string;
  ascii_tsv: string;
  ascii_csv: string;
  ascii_md: string;
}

export const emptyAscii = (): AsciiData => ({ ascii: '', ascii_tsv: '', ascii_csv: '', ascii_md: '' });
export const sameAscii = (text: string): AsciiData => ({ ascii: text, ascii_tsv: text, ascii_csv: text, ascii_md: text });

/** Appends one text to all four, or four texts each to its own. */
export function AddToAsciiData(data: AsciiData, parts: string[]): AsciiData {
  const [ascii, tsv, csv, md] = parts.length >= 4 ? parts : [parts[0], parts[0], parts[0], parts[0]];
  data.ascii += ascii;
  data.ascii_tsv += tsv;
  data.ascii_csv += csv;
  data.ascii_md += md;
  return data;
}

/** Appends texts, the same to all four, and formulas that are written already, each format to its own. */
export function append(data: AsciiData, ...pieces: (string | AsciiData)[]): AsciiData {
  for (const piece of pieces) {
    const { ascii, ascii_tsv, ascii_csv, ascii_md } = typeof piece === 'string' ? sameAscii(piece) : piece;
    AddToAsciiData(data, [ascii, ascii_tsv, ascii_csv, ascii_md]);
  }
  return data;
}

export const mapAscii = (data: AsciiData, change: (text: string) => string): AsciiData => ({
  ascii: change(data.ascii),
  ascii_tsv: change(data.ascii_tsv),
  ascii_csv: change(data.ascii_csv),
  ascii_md: change(data.ascii_md),
});
