// @vitest-environment jsdom
import { expect, test } from 'vitest';
import { changeRows } from './changed-rows';

const filler = `<li>${'long '.repeat(10_001)}</li>`;

function build(html: string): DocumentFragment {
  const holder = document.createElement('template');
  holder.innerHTML = html;
  return holder.content;
}

test('a block of which rows are changed is the block built anew', () => {
  let seed = 3;
  const below = (limit: number) => {
    seed = (seed * 48271) % 2147483647;
    return seed % limit;
  };
  /** A list with lists and tables in it. */
  const items = (depth: number): string[] =>
    Array.from({ length: 1 + below(4) }, () => {
      const text = 'abc'.slice(below(3));
      if (!depth || below(3)) return `<li>${text}</li>`;
      if (below(2)) return `<li>${text}\n<ul>\n${items(depth - 1).join('\n')}\n</ul>${text}</li>`;
      return `<li><table><tbody><tr><td>${text}</td></tr>\n<tr><td>b</td></tr></tbody></table></li>`;
    });
  const list = (all: string[]) => `<ul class="${all.length}">\n${all.join('\n')}\n</ul>\n`;
  let done = 0;
  for (let count = 0; count < 120; count++) {
    const before = [...items(2), filler, ...items(2)];
    const now = [...before];
    now.splice(below(now.length), below(3), ...items(1).slice(below(3)));
    if (!now.includes(filler)) continue;
    const page = document.createElement('div');
    page.innerHTML = list(before);
    if (!changeRows(page.children[0], list(before), list(now), build)) continue;
    done++;
    const brief = (html: string) => html.replaceAll(filler, '…').replace(/\n+/g, '');
    expect(brief(page.innerHTML), brief(list(before))).toBe(brief(list(now)));
  }
  expect(done).toBeGreaterThan(20);
});
