import { QuenloMarkdownModel } from 'markdown';
import { expect, test } from 'vitest';
import { escapeText } from './escape';

const shown = (text: string) => QuenloMarkdownModel.markdownToHTML(text).replace(/<[^>]*>/g, '');

test.each(['a \\[ and \\] b', 'a \\( and \\) b', 'a \\begin{b} and \\end{b}', 'a \\alpha, $b$, *c*'])(
  '%s is shown as it was read',
  (text) => {
    expect(shown(escapeText(text)).trim()).toBe(text);
  },
);
