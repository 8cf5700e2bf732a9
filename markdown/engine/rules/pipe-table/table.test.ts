import reference from 'markdown-it-multimd-table';
import { expect, test } from 'vitest';
import { createParser } from '../../framework';
import { pipeTables } from './table';

const ours = createParser({}).use(pipeTables);
const plugin = createParser({}).use(reference, { multiline: true, rowspan: true });

/** A table as "caption: (head) (row) …", cells between "|", spans as "2×" and "2↓". */
const shown = (text: string) =>
  ours
    .render(text)
    .replace(/\n/g, '')
    .replace(/<caption[^>]*>(.*?)<\/caption>/, '$1: ')
    .replace(/<tr>(.*?)<\/tr>/g, '($1) ')
    .replace(/<t[hd]([^>]*)>/g, (_, attrs) => (attrs.match(/colspan="(\d)/)?.[1] ?? '') + (attrs.match(/rowspan="(\d)/)?.[1] ? '↓' : ''))
    .replace(/<\/t[hd]>(?=\))/g, '')
    .replace(/<\/t[hd]>/g, '|')
    .replace(/<\/?(table|thead|tbody)>/g, '')
    .trim();

test.each`
  text                                            | table
  ${'|a|b|\n|-|-|\n|1|2|'}                        | ${'(a|b) (1|2)'}
  ${'a|b\n-|-\n1||\n^^|2'}                        | ${'(a|b) (2↓1) (2)'}
  ${'||a|\n|-|-|'}                                | ${'(|a)'}
  ${'|`a|b`|c\\|d|`|\n|-|-|-|'}                   | ${'(<code>a|b</code>|c|d|`)'}
  ${'|`a\\|b`|$\\|c\\|$|\n|-|-|'}                 | ${'(<code>a|b</code>|$|c|$)'}
  ${'| $|x|$ | 1 |\n|-|-|\n|$P(A|B)$|\\(|y|\\)|'} | ${'($|x|$|1) ($P(A|B)$|(|y|))'}
  ${'|5$|6$|$7|\n|-|-|-|\n|$8|$x$|$|$|'}          | ${'(5$|6$|$7) ($8|$x$|$|$)'}
  ${'[Cap][x]\n|a|\n|-|\n|b|\n\n|c|'}             | ${'Cap: (a) (b) (c)'}
  ${'|a|\n|-|\n|b|\n\nc | d\n\n|e|'}              | ${'(a) (b) <p>c | d</p><p>|e|</p>'}
  ${'|a|\n|-|\n|b|\n\n|c|\n|-|\n|d|\n\n[e]'}      | ${'(a) (b) (c) (d) <p>[e]</p>'}
  ${'|a|b|\n|-|-|\n|- 1|x| \\\n|- 2||\n|y|z|'}    | ${'(a|b) (<ul><li>1</li><li>2</li></ul>|<p>x</p>) (y|z)'}
  ${'- |a|\n  |-|\n  |b|'}                        | ${'<ul><li>(a) (b) </li></ul>'}
  ${'> |a|\n> |-|\n|b|'}                          | ${'<blockquote>(a) </blockquote><p>|b|</p>'}
  ${'|a|\n|b|'}                                   | ${'<p>|a||b|</p>'}
`('$text', ({ text, table }) => expect(shown(text)).toBe(table));

/** Behind an empty line the plugin goes on with whatever holds a "|", another table too, and takes captions from there. */
const joinsTooMuch = /\n\n(?:[^|]|(?:.+\n)+[|:=+-]+$)/m;

test('tables without lists and quotes around them are those of the plugin that others use', () => {
  const lines = [
    '|a|b|',
    '|a||',
    '|^^|c',
    'd|^^',
    '|-|-|',
    '|-|',
    '-|-',
    '|:-:|=+|',
    '',
    '[c]',
    '[d][e]',
    '\\|',
    'x',
    '| `a|b` | *c* |',
    '|',
  ];
  let seed = 5;
  const next = (below: number) => {
    seed = (seed * 1103515245 + 12345) & 0x7fffffff;
    return (seed >> 8) % below;
  };
  for (let i = 0; i < 3000; i++) {
    const text = Array.from({ length: 2 + next(9) }, () => lines[next(lines.length)]).join('\n');
    if (joinsTooMuch.test(text)) continue;
    expect(ours.render(text), JSON.stringify(text)).toBe(plugin.render(text));
  }
});
