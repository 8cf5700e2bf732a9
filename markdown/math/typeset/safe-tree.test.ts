// @vitest-environment jsdom
import { expect, test } from 'vitest';
import { QuenloMarkdownModel } from '../../engine/model';
import { rendered } from '../../testing/render';
import { attacks, loads, moves } from './attacks';

const everything = {
  ...{ accessibility: { assistiveMml: true }, lineNumbering: true },
  outMath: { include_mathml: true, include_mathml_word: true, include_asciimath: true, include_latex: true, include_error: true },
};
const elements = (text: string) => {
  const html = QuenloMarkdownModel.markdownToHTML(text, everything);
  return [...new DOMParser().parseFromString(html, 'text/html').querySelectorAll('body *')];
};

test.each(attacks)('%s does nothing', (text) => {
  for (const element of elements(text)) {
    expect(element.tagName).not.toMatch(/^(?:img|script|iframe|style)$/i);
    for (const { name, value } of element.attributes) {
      expect(name).not.toMatch(/^on|\//i);
      // A browser drops blanks and control characters before it looks at the scheme.
      if (/href$/.test(name)) expect(value.replace(/[\s\p{Cc}]/gu, '')).toMatch(/^(?:https?:|#|[^:]*$)/);
    }
  }
});

test.each([...moves, ...loads])('%s stays in its place and loads nothing', (text) => {
  const values = elements(text).flatMap((element) => Array.from(element.attributes, ({ value }) => value));
  expect(values.join(' ').replaceAll('position: relative', '')).not.toMatch(/position|url|\\|\/\*/);
});

test('ordinary links and styles stay', () => {
  const shown = elements('$\\href{https://a.test/?b=c:d}{x}\\href{notes/a}{y}\\style{color:red}{z}$');
  expect(shown.flatMap((element) => element.getAttribute('href') ?? [])).toEqual(
    expect.arrayContaining(['https://a.test/?b=c:d', 'notes/a']),
  );
  expect(rendered('$\\style{color:red}{z}$')).toContain('∎');
  expect(shown.some((element) => element.getAttribute('style')?.includes('red'))).toBe(true);
});
