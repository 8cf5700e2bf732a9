// @vitest-environment jsdom
import { Decoration, type EditorView } from '@codemirror/view';
import { expect, test } from 'vitest';
import { addMarksEffect, filterMarksEffect, QmdDecorations } from './decorations';
import { qmdMarkdownLanguage } from './qmd-language';
import { openEditor } from './testing/open-editor';

const editorWith = (text: string) => openEditor(text, [qmdMarkdownLanguage, QmdDecorations]);
const textsOf = (view: EditorView, selector: string) => Array.from(view.dom.querySelectorAll(selector), ({ textContent }) => textContent);

test.each`
  text                                  | selector                    | marked
  ${'$x$'}                              | ${'.cm-inlineMath'}         | ${['$x$']}
  ${'$x$'}                              | ${'.cm-inlineMathContent'}  | ${['x']}
  ${'\\(x\\)'}                          | ${'.cm-inlineMultiMath'}    | ${['\\(x\\)']}
  ${'> ```\n> a\n\n```\nb\n\nc\n```'}   | ${'.cm-codeBlock'}          | ${['> ```', '> a', '```', 'b', 'c', '```']}
  ${'$\\alpha \\Beta$ \\alpha'}         | ${'span[spellcheck=false]'} | ${['\\alpha']}
  ${'$\\begin{bmatrix}\\end{bMatrix}$'} | ${'span[spellcheck=false]'} | ${['bmatrix']}
  ${'$\\begin{bmatrix}\\end{bMatrix}$'} | ${'[style*=white-space]'}   | ${['{bmatrix}']}
`('marks $marked of $text', ({ text, selector, marked }) => {
  expect(textsOf(editorWith(text), selector)).toEqual(marked);
});

test('marks of the application stay on their text until they are filtered out', () => {
  const view = editorWith('one two three');
  const mark = (from: number, to: number) => Decoration.mark({ class: 'hit' }).range(from, to);
  view.dispatch({ effects: addMarksEffect.of([mark(8, 13), mark(0, 3)]) });
  view.dispatch({ changes: { from: 0, insert: 'x ' } });
  expect(textsOf(view, '.hit')).toEqual(['one', 'three']);
  view.dispatch({ effects: filterMarksEffect.of((from) => from > 4) });
  expect(textsOf(view, '.hit')).toEqual(['three']);
});
