import { formula, formulaSvg, headings } from './selectors';

const scrolling = [
  ...['div', 'blockquote', ...headings].map((name) => `#setText > ${name}`),
  ...['.table_tabular', formula, `${formulaSvg} > svg`, '.smiles', '.smiles-inline'],
];

/** Keeps a text within a width: what is wider scrolls sideways. */
export const getMaxWidthStyle = (maxWidth = '', hideScrollbars = false): string =>
  maxWidth &&
  `
#setText { max-width: ${maxWidth}; }
#setText > div, .math-block { overflow-x: auto; -webkit-overflow-scrolling: touch; }
.math-block { min-width: unset; }
${formulaSvg} > svg { overflow-x: auto; }
.smiles-inline, .smiles { max-width: ${maxWidth}; overflow-x: auto; }
${hideScrollbars ? `${scrolling.map((selector) => `${selector}::-webkit-scrollbar`).join(', ')} { display: none; }` : ''}
`;
