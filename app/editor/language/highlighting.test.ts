import { readFileSync } from 'node:fs';
import { defaultHighlightStyle } from '@codemirror/language';
import { highlightTree } from '@lezer/highlight';
import { expect, test } from 'vitest';
import { highlightBlocks } from './highlighting';
import { qmdMarkdownLanguage } from './qmd-language';

/** The classes of each character. */
function classesIn(length: number, highlight: (put: (from: number, to: number, classes: string) => void) => void): string[] {
  const classes = new Array<string>(length).fill('');
  highlight((from, to, name) => classes.fill(name, from, to));
  return classes;
}

test('the blocks of any part have the colours that they have in the whole text', () => {
  const text = ['welcome', 'homework', 'bitcoin'].map((name) => readFileSync(`platform/templates/${name}.md`, 'utf8')).join('\n\n');
  const tree = qmdMarkdownLanguage.language.parser.parse(text);
  const whole = classesIn(text.length, (put) => highlightTree(tree, defaultHighlightStyle, put));
  for (let from = 0; from < text.length; from += 97) {
    const to = Math.min(text.length, from + 1000);
    const part = classesIn(text.length, (put) => highlightBlocks(tree, from, to, put));
    expect(part).toEqual(whole.map((classes, at) => (at < from || at >= to ? '' : classes)));
  }
});
