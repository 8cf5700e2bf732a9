interface Separators {
  column?: string;
  row?: string;
}

/** How a formula is written as AsciiMath and as the text of a table cell. */
export interface OptionAscii {
  /** Styled operators and numbers keep their style. */
  showStyle?: boolean;
  /** Brackets around both parts of a fraction and around scripts, whether they need them or not. */
  extraBrackets?: boolean;
  /** A table that is the whole formula becomes table text in these formats. */
  tableToTsv?: boolean;
  tableToCsv?: boolean;
  tableToMd?: boolean;
  /** The formula stands in a table within a table, where no table text has a place. */
  isSubTable?: boolean;
  tsv_separators?: Separators;
  csv_separators?: Separators;
  md_separators?: Separators;
}
