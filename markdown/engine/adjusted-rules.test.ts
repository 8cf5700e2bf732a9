import table from 'markdown-it-multimd-table';
import { expect, test } from 'vitest';
import { adjustRules } from './adjusted-rules';
import { createParser } from './framework';
import { pipeTables } from './rules/pipe-table/table';

const options = { linkify: true, typographer: true, html: true };
const plain = createParser(options).use(table, { multiline: true, rowspan: true });
const paced = createParser(options).use(pipeTables);
adjustRules(paced);

const same = (text: string) => {
  const [expected, found] = [plain, paced].map((parser) => {
    const env = {};
    return { html: parser.render(text, env), env };
  });
  expect(found, JSON.stringify(text)).toEqual(expected);
};

test.each([
  '[a]: b\n"c"\n[a]',
  '[a]: <b c> "d\ne" x\n[a]',
  '[a]: b "c" d\n[a]: b\n[A]',
  '[a\nb]:\nc\n\n[a b]',
  '[]: a\n[ ]: a\n[\\]]: b\n\n[\\]]',
  '[a]: javascript:b\n\n[a]',
  '> [a]: b\nc\n\n[a]',
  'a\nb\n===\nc\n---',
  'a\n    ===\n\n- b\n  ---\n- c\n---',
  '> a\n===\n\n> a\n> ===',
  '|a|b\n|-|-\nc|d\n\n\n[x]\n|a|\n|-|\n|b|\n[y]',
  '> |a|\n> |-|\n> |b|\\\n> |- c|\n\n> |d|\n\ne',
  '- |a|\n  |-|\n  |b|\n\n  |c|\\\n  |d|\n  [e]',
  'a|b\n|c|\n:-:|=\n1|2',
  `${'it\'s "so" long '.repeat(200)}http://a.b/c?d `.repeat(3),
])('reads text %$ as the framework does', same);

test.each([
  'a.com www.b.org/c?d=(e), f@g.de. http://h.i/%C3%A4 //j.k',
  '[l.com](m) <a href="n">o.com</a> p.com <a> q.com',
  'r.com\n*s.com* `t.com` ftp://u.v javascript:w.com mailto:x@y.z',
])('links addresses in %j as the framework does', same);

test.each`
  text                              | shows
  ${'**注意：**这是**“重点”**内容'} | ${'<strong>注意：</strong>这是<strong>“重点”</strong>内容'}
  ${'*強調（テスト）*です~~。~~が'} | ${'<em>強調（テスト）</em>です<s>。</s>が'}
  ${'重点 ** 内容** 与**'}          | ${'重点 ** 内容** 与**'}
`('$text has no blanks that could show where its marks belong', ({ text, shows }) => expect(paced.renderInline(text)).toBe(shows));

test('reads any text as the framework does', () => {
  const parts = [
    '[a]:',
    '[',
    ']',
    'b',
    ' "c',
    '"',
    "'d'",
    '\n',
    '\n',
    '\n',
    '\n\n',
    '===',
    '---',
    '- ',
    '> ',
    '|',
    '|-|',
    '|x|',
    '\\',
    '  ',
    '    ',
    '# ',
    '(e)',
    '```',
  ];
  let seed = 7;
  const next = (below: number) => {
    seed = (seed * 1103515245 + 12345) & 0x7fffffff;
    return (seed >> 8) % below;
  };
  for (let i = 0; i < 2000; i++) same(Array.from({ length: 2 + next(12) }, () => parts[next(parts.length)]).join(''));
});
