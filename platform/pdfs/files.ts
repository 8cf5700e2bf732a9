import { join } from 'node:path';

export const allPdfs = (data: string) => join(data, 'pdfs');
/** Where the files of a PDF lie in the data folder. */
export const pdfFolder = (data: string, id: string) => join(allPdfs(data), id);
export const originalIn = (folder: string) => join(folder, 'original.pdf');
/** Holds a file for each page that has been read, until all have been. */
export const pagesIn = (folder: string) => join(folder, 'pages');

/** The whole text in its forms. */
export const textFiles = { lines: 'lines.json', qmd: 'text.qmd', md: 'text.md' } as const;
