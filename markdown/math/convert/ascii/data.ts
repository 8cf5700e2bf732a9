/** A formula as AsciiMath, and as the text of a cell of the three kinds of tables. */
export interface AsciiData {
  ascii: string;
  ascii_tsv: string;
  ascii_csv: string;
  ascii_md: string;
}

export const emptyAscii = (): AsciiData => ({ ascii: '', ascii_tsv: '', ascii_csv: '', ascii_md: '' });

function add(data: AsciiData, ascii: string, tsv: string, csv: string, md: string): void {
  data.ascii += ascii;
  data.ascii_tsv += tsv;
  data.ascii_csv += csv;
  data.ascii_md += md;
}

/** Appends one text to all four, or four texts each to its own. */
export function AddToAsciiData(data: AsciiData, parts: string[]): AsciiData {
  const [ascii, tsv = ascii, csv = ascii, md = ascii] = parts.length >= 4 ? parts : [parts[0]];
  add(data, ascii, tsv, csv, md);
  return data;
}

/** Appends texts, the same to all four, and formulas that are written already, each format to its own. */
export function append(data: AsciiData, ...pieces: (string | AsciiData)[]): AsciiData {
  for (const piece of pieces) {
    if (typeof piece === 'string') add(data, piece, piece, piece, piece);
    else add(data, piece.ascii, piece.ascii_tsv, piece.ascii_csv, piece.ascii_md);
  }
  return data;
}

export const mapAscii = (data: AsciiData, change: (text: string) => string): AsciiData => ({
  ascii: change(data.ascii),
  ascii_tsv: change(data.ascii_tsv),
  ascii_csv: change(data.ascii_csv),
  ascii_md: change(data.ascii_md),
});
