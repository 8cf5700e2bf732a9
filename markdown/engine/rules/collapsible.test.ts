import { expect, test } from 'vitest';
import { rendered } from '../../testing/render';

const details = (summary: string, body: string) =>
  `<details><summary><span class="details-marker">&nbsp;</span>${summary}</summary>${body}</details>`;

test.each`
  text                                | html
  ${'+++ A *b*\nc\n+++\nd'}           | ${`${details('A <em>b</em>', '<div>c</div>')}<div>d</div>`}
  ${'+++ A\nc'}                       | ${details('A', '<div>c</div>')}
  ${'++++ A\n+++ B\nc\n+++\nd\n++++'} | ${details('A', `${details('B', '<div>c</div>')}<div>d</div>`)}
  ${'text\n+++ A\nc\n+++'}            | ${`<div>text</div>${details('A', '<div>c</div>')}`}
  ${'+++ A\n\n\n+++'}                 | ${'<div>+++ A</div><div>+++</div>'}
  ${'+++ A +++\nc\n+++'}              | ${'<div>+++ A +++<br>c<br>+++</div>'}
`('$text', ({ text, html }) => expect(rendered(text)).toBe(html));
