import { expect, test, vi } from 'vitest';
import { rendered } from '../testing/render';

test('environments and notes that never close, or lie thousands deep, take no longer than other text', () => {
  const n = 10_000;
  const declared = (text: string) => `\\newtheorem{thm}{T}\n\n${text}`;
  const hostile = [
    '\\begin{itemize}\n\\item a\n'.repeat(n),
    '\\begin{itemize}\\item a'.repeat(n) + '\\end{itemize}'.repeat(n),
    `\\begin{itemize}\n${'\\item['.repeat(n)}\n\\end{itemize}`,
    `\\begin{itemize}${'\\item~~~ '.repeat(n)}\`\n\\end{itemize}`,
    `\\begin{itemize}${' '.repeat(n)}\\itemsep${' '.repeat(n)}\\end{itemize}`,
    declared('\\begin{thm}\na\n\n'.repeat(n)),
    declared('\\newtheorem{thm}{'.repeat(n)),
    declared('\\setcounter{thm}{1}\na\n'.repeat(n)),
    '\\begin{proof}\n'.repeat(n) + '\\end{proof}\n'.repeat(n),
    'a \\footnote{b\n\n'.repeat(n),
    'a \\footnote{b\n\n'.repeat(n) + '}'.repeat(n),
    'a\\footnotetext{b} '.repeat(n),
    '\\footnotemark{'.repeat(n),
    '\\renewcommand{\\labelitemi}{\n'.repeat(n),
  ];
  for (const method of ['log', 'error'] as const) vi.spyOn(console, method).mockImplementation(() => {});
  const start = performance.now();
  for (const text of hostile) expect(rendered(text)).not.toBe('');
  // Any of them, read in time that grows with the square of its length, would take minutes.
  expect(performance.now() - start).toBeLessThan(60_000);
}, 300_000);
