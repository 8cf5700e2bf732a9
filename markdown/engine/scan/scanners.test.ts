import { expect, test } from 'vitest';
import { findEndMarker, removeCaptionsFromTableAndFigure, removeCaptionsSetupFromTableAndFigure } from './braces';
import { checkTagOutsideInlineCode, findBackTick, getInlineCodeListFromString } from './code-spans';
import { includesMultiMathBeginTag, includesMultiMathTag, isNotBackticked } from './formula-markers';
import { extractFullHtmlTagContent, HTML_OPEN_TAG_RE, HTML_SEQUENCES } from './html-tags';
import { parseLinkDestination } from './links';
import { beginTag, endTag, findOpenCloseTags, findOpenCloseTagsMathEnvironment } from './markers';

test.each`
  text           | content      | why
  ${'{a{b}c}d'}  | ${'a{b}c'}   | ${'groups nest'}
  ${'{`}`}d'}    | ${'`}`'}     | ${'a brace in a code span is code, the one right after it is not'}
  ${'{a\\}b}'}   | ${'a\\}b'}   | ${'a backslash escapes'}
  ${'{a \\\\}b'} | ${'a \\\\'}  | ${'a line break before the brace does not'}
  ${'{a{b}'}     | ${undefined} | ${'one is still open'}
  ${'a{b}'}      | ${undefined} | ${'no group begins here'}
`('findEndMarker: $text, $why', ({ text, content }) => {
  // A long text takes the road that remembers its pairs.
  for (const tail of ['', ' x'.repeat(200)]) {
    const group = findEndMarker(text + tail);
    expect(group.res ? group.content : undefined).toBe(content);
    if (group.res) expect((text + tail)[group.endPos ?? -1]).toBe('}');
  }
});

test('a group goes on over several lines', () => {
  const first = findEndMarker('\\title{a{b', 6);
  expect(first).toMatchObject({ res: false, openBrackets: 2 });
  expect(findEndMarker('c}d}e', -1, '{', '}', true, first.openBrackets)).toMatchObject({ res: true, content: 'c}d', endPos: 3 });
});

test('captions leave tables with the blanks around them', () => {
  const body = 'x\n \\caption{A {b}}\n\ny';
  expect(removeCaptionsFromTableAndFigure(body)).toEqual({ content: 'xy', isNotCaption: false });
  expect(removeCaptionsFromTableAndFigure('\\caption{a')).toEqual({ content: '\\caption{a', isNotCaption: true });
  const setup = '\\captionsetup{labelformat=empty, singlelinecheck = on, x}\\centering';
  expect(removeCaptionsSetupFromTableAndFigure(setup)).toEqual({
    content: '\\centering',
    isLabelFormatEmpty: true,
    isSingleLineCheck: true,
  });
});

test('runs of backticks pair by their length', () => {
  expect(findBackTick(0, '``a`b``')).toMatchObject({ content: 'a`b', posEnd: 7 });
  expect(findBackTick(0, '` a `')).toMatchObject({ content: 'a' });
  expect(findBackTick(0, '`  `')).toMatchObject({ content: '  ' });
  expect(findBackTick(1, 'a``b`')).toEqual({ marker: '``', posEnd: 3, pending: '``' });
  expect(findBackTick(0, 'a`')).toBeUndefined();
  expect(getInlineCodeListFromString('\\`a `b` `c\n\n`d`').map((span) => span.content)).toEqual(['`b`', '`d`']);
  expect(getInlineCodeListFromString('a \\\\`b`')).toHaveLength(1);
  expect(checkTagOutsideInlineCode('`\\begin{a}` \\begin{b}', /\\begin/)).toBe(false);
});

test.each`
  text                              | markers              | why
  ${'\\begin{a}\\begin{a}\\end{a}'} | ${'begin begin end'} | ${'a marker may stand directly after another'}
  ${'`x`\\begin{a}'}                | ${'begin'}           | ${'or after a code span'}
  ${'`\\begin{a}` \\end{a}'}        | ${'end'}             | ${'code is not read'}
  ${'`x \\begin{a}'}                | ${''}                | ${'an open span hides the rest'}
`('findOpenCloseTags: $why', ({ text, markers }) => {
  const { arrOpen, arrClose } = findOpenCloseTags(text, beginTag('a', true), endTag('a', true));
  const found = [...arrOpen, ...arrClose].sort((a, b) => a.posStart - b.posStart);
  expect(found.map(({ content }) => content.slice(1, -3)).join(' ')).toBe(markers);
});

test('a code span left open goes on in the next line', () => {
  expect(findOpenCloseTags('\\begin{a}', beginTag('a', true), null, '``')).toEqual({ arrOpen: [], arrClose: [], pending: '``' });
  expect(findOpenCloseTags('x``\\begin{a}', beginTag('a', true), null, '``').arrOpen).toHaveLength(1);
});

test('the scan of an environment ends with its own end', () => {
  const text = '\\begin {align*}\\begin{align*}\\end{align*}\\end{align*}\\end{align*}';
  const { arrClose } = findOpenCloseTagsMathEnvironment(text, beginTag('align*', true), endTag('align*', true));
  expect(arrClose.at(-1)?.posEnd).toBe(text.length - '\\end{align*}'.length);
});

test('markers of formulas count only outside backticks', () => {
  expect(isNotBackticked('`$$` and $$', '$$')).toBe(true);
  expect(isNotBackticked('`$$` and', '$$')).toBe(false);
  expect(isNotBackticked('a ` $$', '$$')).toBe(true);
  const begin = /\\\[|\\\(|\\begin\{([^}]*)\}/;
  expect(includesMultiMathTag('`\\[`', begin)).toBe(false);
  expect(includesMultiMathBeginTag('`\\[` \\begin{x*}', begin)?.test('\\end{x*}')).toBe(true);
  expect(includesMultiMathBeginTag('\\(', begin)?.source).toBe('\\\\\\)');
});

test.each`
  text                 | str              | rest
  ${'my file.png "t"'} | ${'my file.png'} | ${' "t"'}
  ${'a b)'}            | ${'a b'}         | ${')'}
  ${'a(b).png)'}       | ${'a(b).png'}    | ${')'}
  ${'<a b>c'}          | ${'a b'}         | ${'c'}
  ${'a&amp;\\)b)'}     | ${'a&)b'}        | ${')'}
  ${'a(b'}             | ${undefined}     | ${undefined}
  ${'<a\nb>'}          | ${undefined}     | ${undefined}
`('parseLinkDestination: $text', ({ text, str, rest }) => {
  const found = parseLinkDestination(text, 0, text.length);
  expect(found.ok ? [found.str, text.slice(found.pos)] : [undefined, undefined]).toEqual([str, rest]);
});

test('tags and elements of raw HTML', () => {
  const opens = (text: string) => HTML_OPEN_TAG_RE.test(text);
  expect(['<a href=b>', '<br/>', '<!-- a -->', '<?a?>', '<!X y>', '<![CDATA[a]]>'].every(opens)).toBe(true);
  expect(['</a>', '<1>', '<!-->-->', '< a>'].some(opens)).toBe(false);
  const startedBy = (line: string) => HTML_SEQUENCES.findIndex(([open]) => open.test(line)) + 1;
  expect(['<SCRIPT>', '<div class="a"', '</div>', '<b>  ', '<b> x'].map(startedBy)).toEqual([1, 8, 0, 9, 0]);
  expect(extractFullHtmlTagContent('<div><DIV></div></div>a<div>b</div></div><div>', 'div')).toEqual([
    '<div><DIV></div></div>',
    '<div>b</div>',
  ]);
});
