import { join } from 'node:path';

/** Where the files of a PDF lie in the data folder. */
export const pdfFolder = (data: string, id: string) => join(data, 'pdfs', id);
export const originalIn = (folder: string) => join(folder, 'original.pdf');
/** A converted page, as a file of its own while others are still read. */
export const pageFileIn = (folder: string, page: number) => join(folder, 'pages', `${page}.json`);
export const imagesIn = (folder: string) => join(folder, 'images');

/** The whole text in its forms. */
export const textFiles = { lines: 'lines.json', qmd: 'text.qmd', md: 'text.md' } as const;
