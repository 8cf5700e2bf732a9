/** The scroll container of the page view, the box with the pages in it, and the box of each page, whose number follows. */
export const viewContainerId = 'pdf-view-container';
export const pdfContainerId = 'pdf-container';
export const pageBoxId = 'pdf-page-wrapper-';

export const pageBox = (page: number) => document.getElementById(pageBoxId + page);
