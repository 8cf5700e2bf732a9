const sizes = 'tiny|scriptsize|footnotesize|small|normalsize|large|Large|LARGE|huge|Huge';
const spaces = 'smallskip|medskip|bigskip|hfill|vfill|noindent|indent|par|centering|raggedright';
const lengths = String.raw`(?:setlength|addtolength|renewcommand)\s*\{?\\(?:tabcolsep|arraystretch|arrayrulewidth|parindent|parskip)\}?`;
const layout = new RegExp(String.raw`\\(?:(?:${sizes}|${spaces})(?![a-zA-Z])|(?:[hv]space\*?|${lengths})\s*\{[^{}]*\})`, 'g');

/** Text without the commands that only set the space and the size of what follows, and without the lines that are empty then. */
export function withoutLayoutCommands(text: string): string {
  const rest = text.replace(layout, '');
  if (rest === text) return text;
  const lines = rest.split('\n');
  return lines.filter((line, i) => line.trim() || i === 0 || i === lines.length - 1).join('\n');
}
