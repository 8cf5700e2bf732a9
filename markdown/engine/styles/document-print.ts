import { formula, headings, inContent } from './selectors';

// Browsers part a heading from its text at the end of a page. The empty block under it reaches into the text and takes it along.
// Nobody can scroll to the end of a wide formula, where its number stands, so it is drawn smaller.
export const printStyles = `
@media print {
  #preview { font-size: 10pt !important; }
  svg { shape-rendering: crispEdges; }
  .math-block svg, .math-inline svg { margin-top: 1px; }
  .math-block ${formula}, .math-block ${formula} > svg { min-width: 0 !important; max-width: 100%; height: auto; }
  ${inContent('img')} { display: block; }
  ${inContent('.figure_img img')} { display: inline; }
  .preview-right { word-break: break-word; }
  ${inContent(...headings)} { page-break-inside: avoid; position: relative; border: 2px solid transparent; }
  ${inContent(...headings.map((heading) => `${heading}::after`))} { content: ""; display: block; position: relative; height: 100px; margin-bottom: -100px; }
}
`;
