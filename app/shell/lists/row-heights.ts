import type { QuenloFile } from '../../core/files/quenlo-file';

export const ROW_HEIGHT = 40;

/** In px, of a PDF's row while it shows more than a name. */
interface PdfRowHeights {
  converting: number;
  /** With the box that offers what can be done with a PDF that has just been converted. */
  converted: number;
}
export const filesRowHeights: PdfRowHeights = { converting: 66, converted: 296 };
export const pdfsRowHeights: PdfRowHeights = { converting: 58, converted: 248 };

/** Selecting needs only names, and only of what can be chosen. */
export function rowHeight(item: QuenloFile, isSelecting: boolean, { converting, converted }: PdfRowHeights): number {
  if (isSelecting) return item.isSelectable ? ROW_HEIGHT : 0;
  if (!item.isPdf) return ROW_HEIGHT;
  if (item.pdfIsShowConversionProgress && !item.pdfHasError) return converting;
  return item.pdfConversionNotificationIsVisible ? converted : ROW_HEIGHT;
}
