import { join } from 'node:path';

/** Where the files of PDFs lie in the data folder. */
export const pdfFolder = (data: string, id: string) => join(data, 'pdfs', id);
export const originalOf = (data: string, id: string) => join(pdfFolder(data, id), 'original.pdf');
/** Holds a file for each converted page, and the images that were asked for. */
export const pagesFolder = (data: string, id: string) => join(pdfFolder(data, id), 'pages');
export const imagesFolder = (data: string, id: string) => join(pdfFolder(data, id), 'images');
