const sizes = 'tiny|scriptsize|footnotesize|small|normalsize|large|Large|LARGE|huge|Huge';
const spaces = 'noindent|par|smallskip|medskip|bigskip|hfill|vfill|centering';
const withLength =
  '(?:[vh]space\\*?|(?:setlength|addtolength|renewcommand)\\s*\\{?\\\\(?:tabcolsep|arraystretch|arrayrulewidth|parindent|parskip)\\}?)';
const layout = new RegExp(`\\\\(?:(?:${sizes}|${spaces})(?![a-zA-Z])|${withLength}\\s*\\{[^{}]*\\})`, 'g');

/**
 * Text without the commands that only lay it out, as they stand around tables and figures. They say nothing to a reader, and neither
 * does a comment there.
 */
export function withoutLayoutCommands(text: string): string {
  const rest = text.replace(layout, '');
  return rest.trimStart().startsWith('%') ? '' : rest;
}
