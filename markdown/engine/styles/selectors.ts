/** Selectors as they apply inside the two elements that hold rendered text. */
export const inContent = (...selectors: string[]): string =>
  selectors.flatMap((selector) => [`#preview-content ${selector}`, `#setText ${selector}`]).join(', ');

const inDarkTheme = (selector: string) => `html[data-theme="dark"] ${selector}`;

/** Each selector of a list as it applies in the dark theme. */
export const dark = (selectors: string): string => selectors.split(', ').map(inDarkTheme).join(', ');

export const headings = ['h1', 'h2', 'h3', 'h4', 'h5', 'h6'];

// How the typesetting engine marks its output.
export const formula = 'mjx-container';
export const formulaSvg = 'mjx-container[jax="SVG"]';
export const spokenFormula = 'mjx-assistive-mml';
