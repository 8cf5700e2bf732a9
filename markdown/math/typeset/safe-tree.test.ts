// @vitest-environment jsdom
import { expect, test } from 'vitest';
import { QuenloMarkdownModel } from '../../engine/model';
import { rendered } from '../../testing/render';

const mathml = (inside: string) => `<math>${inside}</math>`;
const foreign = '<annotation-xml encoding="text/html"><img src=x onerror=f()><script>f()</script></annotation-xml>';
const attacks = [
  ...[
    'javascript:f()',
    'java&#115;cript:f()',
    'java&Tab;script:f()',
    ' javascript:f()',
    'data:text/html,x',
    'vbscript:f()',
    'x&colon;f()',
  ].flatMap((link) => [`$\\href{${link}}{x}$`, mathml(`<mi href="${link}">x</mi>`), mathml(`<mi xlink:href='${link}'>x</mi>`)]),
  '$\\href{https://a" onclick="f()}{x}$',
  '$\\style{color:red" onclick="f()}{x}$',
  '$\\class{a" onclick="f()}{x} \\cssId{a" onclick="f()}{x}$',
  '$\\text{<img src=x onerror=f()>}$',
  '$\\tag{<img src=x onerror=f()>}$',
  '$$\\label{<img src=x onerror=f()>}\\tag{<img src=x onerror=f()>}$$ \\eqref{<img src=x onerror=f()>}',
  '$\\unicode[a" onclick="f()]{x41}$',
  '$\\color{red" onclick="f()}{x} \\icon{star red" onclick="f()}$',
  '$\\nosuch{<img src=x onerror=f()>}$',
  mathml('<mi/onclick="f()">x</mi>'),
  mathml('<mi a="b"onclick="f()">x</mi>'),
  mathml('<mi x/onclick="f()">x</mi>'),
  mathml('<mi &#111;nclick="f()">x</mi>'),
  mathml(`<semantics><mi>x</mi>${foreign}</semantics>`),
  mathml('<mtext>&lt;img src=x onerror=f()&gt;</mtext>'),
  mathml('<mtext><![CDATA[<img src=x onerror=f()>]]></mtext>'),
  mathml('<!-- --><mi title="--&gt;&lt;img src=x onerror=f()&gt;">x</mi>'),
  '<ascii>"<img src=x onerror=f()>"</ascii>',
  '<ascii>class(a" onclick="f())(x) id(a" onclick="f())(x) color(a" onclick="f())(x)</ascii>',
  '\\icon{star red" onclick="f()} \\icon{<img src=x onerror=f()>}',
];
const moves = [
  '$\\style{position:fixed;top:0}{x}$',
  mathml('<mi style="posi/**/tion:fixed;position/**/:fixed">x</mi>'),
  '\\icon{star red;position:fixed}',
];
const loads = [
  '$\\style{background:url(//a.test)}{x}$',
  mathml('<mi style="background:u\\72l(//a.test)">x</mi>'),
  mathml('<mi fill="url(//a.test)" filter="u\\72l(//a.test)">x</mi>'),
  '$\\unicode[a;cursor:url(//a.test)]{x41}$',
  '\\icon{star color=url(//a.test)}',
];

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
