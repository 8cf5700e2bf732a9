import type { EquationNumbering, SectionNumbering } from '../settings/numbering';
import type { PdfRecord } from './records';

/** One row of the dialog in which several PDFs are uploaded. */
export interface PdfUploadItem {
  fileUniqueUUID: string;
  file: File;
  options: {
    fileName: string;
    extension: string;
    fileNameWithoutExtension: string;
    /** Empty for the whole PDF. */
    pageRanges: string;
    sectionNumbering: SectionNumbering;
    equationNumbering: EquationNumbering;
  };
  inputError: { fileName?: boolean; pageRanges?: boolean; fileSize?: boolean };
  /** The server is asked for a PDF of the same name. */
  isLoading: boolean;
  existingPdf?: PdfRecord;
  /** An earlier row with the same name. */
  existingPdfToUpload?: PdfUploadItem;
}
