import { blockStyles } from './document-blocks';
import { formulaStyles } from './document-formulas';
import { markStyles } from './document-marks';
import { printStyles } from './document-print';
import { textStyles } from './document-text';
import { dark } from './selectors';

/**
 * The look of rendered text. Without colours of its own it takes those of the page around it; with them it has a dark theme too.
 * `maxWidth` is a CSS length: wider formulas and blocks then scroll sideways.
 */
export const QuenloStyle = (
  textAlignJustify = false,
  useColors = true,
  maxWidth = '',
  // Callers pass a fifth argument, so the fourth keeps its place.
  _scaleEquation = true,
  keepLastChildMargin = false,
): string =>
  [
    blockStyles(textAlignJustify, maxWidth, keepLastChildMargin),
    formulaStyles(maxWidth),
    textStyles(useColors),
    printStyles,
    markStyles(useColors),
  ].join('');

const serif = '"CMU Serif", "Georgia", Helvetica, Arial, sans-serif';

/** The text as a page of a book. */
export const PreviewStyle = `
#preview { font-family: ${serif}; font-size: 17px; visibility: visible; word-break: break-word;
  padding: 2.5em; max-width: 800px; margin: auto; box-sizing: content-box; }
#preview h1, #preview h2, #preview h3, #preview h4, #preview h5, #preview strong { font-family: "CMU Serif Bold", ${serif}; }
#preview i, #preview em { font-family: "CMU Serif Italic", ${serif}; }
`;

export const resetBodyStyles = `
body { margin: 0; line-height: normal; }
`;

const toc = (...selectors: string[]) => selectors.map((selector) => `#toc_container ${selector}`).join(', ');

/** The side column with the table of contents. */
export const TocStyle = (containerId = 'toc'): string => `
#${containerId} { width: 25%; min-width: 370px; overflow-y: auto; }
@media screen and (max-width: 960px) { #${containerId} { display: none; } }
@media print { #${containerId} { display: none; } }
#toc_container { padding: 70px 0 0 60px; }
${toc('.toc-title-1')} { font-weight: 500; }
${toc('.toc-title-1 > a')} { font-size: 1.6em; }
${toc('.toc-title-2 > a')} { font-size: 1.3em; }
${toc('.toc-title-3', '.toc-title-4', '.toc-title-5')}, .previewPage ${toc('.toc-title-6')} { padding-left: 20px; }
${toc('ul')} { list-style: none; padding: 0; margin: 0; }
${toc('li')} { padding-top: 20px; }
${toc('li a')} { color: #000; }
${dark(toc('li a'))} { color: var(--content-01, #ecedf1); }
${toc('.toc-title-3 a', '.toc-title-4 > a', '.toc-title-5 > a')}, .previewPage ${toc('.toc-title-6 > a')} { font-size: 1em; color: #979797; }
${dark(toc('.toc-title-3 a', '.toc-title-4 > a', '.toc-title-5 > a'))} { color: var(--content-02, #c2c2c2); }
${toc('li a:hover')}, ${dark(toc('li a:hover'))} { color: #0093FF; }
${toc('a:active', 'li .selected')} { color: #047DD6 !important; }
`;
