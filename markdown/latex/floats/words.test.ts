import { expect, test, vi } from 'vitest';
import { rendered } from '../../testing/render';

// A paper is pasted in as it is. Whatever of it isn't understood stays as text.
test('no word of a table or a figure is lost', () => {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  let seed = 5;
  const next = (below: number) => {
    seed = (seed * 1103515245 + 12345) & 0x7fffffff;
    return (seed >> 8) % below;
  };
  const pick = <T>(...choices: T[]): T => choices[next(choices.length)];
  const many = (make: () => string, most: number, between: string) => Array.from({ length: 1 + next(most) }, make).join(between);
  let words = 0;
  const word = () => `w${++words}q`;

  const inline = (depth: number): string => {
    const inner = () => (depth > 2 ? word() : inline(depth + 1));
    const makers = [
      ...[word, () => `$x$ ${word()}`, () => `\`${word()} & ${word()}\``, () => `${word()} \\& ${word()}`, () => `{${inner()}}`],
      ...[() => `\\textbf{${inner()}}`, () => `\\diagbox{${inner()}}{${word()}}`, () => `\\makecell{${word()} \\\\ ${word()}}`],
      ...[() => (depth > 2 ? word() : table(depth + 1)), () => `\\begin{center}${word()}\\end{center}`],
    ];
    return pick(...makers)();
  };
  const cell = (depth: number) =>
    `${pick('', `\\multicolumn{${1 + next(3)}}{|c|}`, `\\multirow{${1 + next(4)}}{*}`, '', '')}{${inline(depth)}}`;
  const row = (depth: number) => many(() => (next(5) ? cell(depth) : ''), 4, ' & ');
  const table = (depth: number): string =>
    `\\begin{tabular}${pick('', '[t]')}{${pick('ccc', '|l|S|', 'p{2cm}*{2}{r}')}}${many(() => row(depth), 4, pick(' \\\\ ', '\\\\[2pt] \\hline '))}\\end{tabular}`;
  const float = (): string => {
    const name = pick('table', 'figure', 'figure*', 'center', 'left');
    const body = many(
      () =>
        pick(
          word,
          () => table(0),
          () => '\\includegraphics{a}',
          () => '\\small',
          () => inline(1),
        )(),
      4,
      pick(' ', '\n', '\n\n'),
    );
    const caption = name.length > 4 && name !== 'center' ? pick('', `\\caption{${inline(1)}}\n`) : '';
    return `\\begin{${name}}${pick(' ', '\n')}${caption}${body}${pick('', '\n')}\\end{${name}}${pick('', ` ${word()}`, next(3) ? '' : float())}`;
  };

  for (let round = 0; round < 300; round++) {
    const text = many(
      () =>
        pick(
          float,
          () => table(0),
          () => `${word()} ${table(1)} ${word()}`,
        )(),
      3,
      '\n\n',
    );
    const html = rendered(text, { lineNumbering: !next(2), outMath: { include_tsv: !next(2) } });
    const shown = html.replace(/<tsv.*?<\/tsv>/g, '').replace(/<[^>]*>/g, ' ');
    const lost = text.match(/w\d+q/g)?.filter((one) => !shown.includes(one));
    expect(lost ?? [], text).toEqual([]);
    expect(html.match(/<div/g)?.length, text).toBe(html.match(/<\/div/g)?.length);
  }
});
