/** How a formula is written as AsciiMath and as the text of a table cell. */
export interface OptionAscii {
  showStyle?: boolean;
  extraBrackets?: boolean;
  tableToTsv?: boolean;
  tableToCsv?: boolean;
  tableToMd?: boolean;
  isSubTable?: boolean;
  tsv_separators?: { column?: string; row?: string };
  csv_separators?: { column?: string; row?: string };
  md_separators?: { column?: string; row?: string };
}
