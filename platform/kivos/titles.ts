const LONGEST = 60;

function cut(text: string): string {
  if (text.length <= LONGEST) return text;
  const start = text.slice(0, LONGEST);
  const blank = start.lastIndexOf(' ');
  return `${start.slice(0, blank > LONGEST / 2 ? blank : LONGEST).toWellFormed()}…`;
}

/** Of a table only what stands in its cells. */
const withoutTableSigns = (text: string) =>
  text.trimStart().startsWith('\\begin{tabular}')
    ? text.replace(/\\(?:begin\{tabular\}(?:\{(?:[^{}]|\{[^{}]*\})*\})?|end\{tabular\}|hline)|\\\\|&/g, ' ').replace(/[ \t]+/g, ' ')
    : text;

/** What a kivo is called until somebody renames it: its first words, or when it was made. */
export function titleOf({ text, latex, created_at }: { text: string; latex: string; created_at: string }): string {
  if (latex.trim()) return cut(latex.trim().replace(/\s+/g, ' '));
  const words = withoutTableSigns(text)
    .split('\n')
    .map((line) => line.replace(/^\s*(?:#+|>|[-*+])\s+|<\/?smiles>|\*\*/g, '').trim())
    .find(Boolean);
  // Swedish times begin with the year, as names of files do.
  return words ? cut(words) : `Kivo ${new Date(created_at).toLocaleString('sv-SE').slice(0, 16)}`;
}
