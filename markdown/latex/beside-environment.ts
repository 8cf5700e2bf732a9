const spacing = String.raw`[hv]space\*?\s*\{[^{}]*\}|(?:small|med|big)skip|vfill|hfill`;
const sizes = 'tiny|scriptsize|footnotesize|small|normalsize|large|Large|LARGE|huge|Huge';
const layout = new RegExp(String.raw`\\(?:${spacing}|(?:${sizes}|noindent|indent|par|centering|raggedright)(?![a-zA-Z]))\s*`, 'g');

/**
 * What is to be read of the text before the opener of an environment, or after its closer. Commands that only set the space
 * or the size of what follows, and a comment, leave nothing.
 */
export function textBeside(text: string): string {
  const rest = text.replace(layout, '').trim();
  return rest.startsWith('%') ? '' : rest;
}
