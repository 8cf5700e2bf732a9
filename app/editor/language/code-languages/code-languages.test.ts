// @vitest-environment jsdom
import { CompletionContext, type CompletionSource } from '@codemirror/autocomplete';
import { foldable, syntaxTree } from '@codemirror/language';
import type { EditorState } from '@codemirror/state';
import { expect, test } from 'vitest';
import { buildEditorExtensions } from '../extensions';
import { openEditor } from '../testing/open-editor';
import { codeBlockLanguages } from '.';

test.each(codeBlockLanguages)('$name loads', async (language) => {
  const { language: loaded } = await language.load();
  expect(loaded.parser.parse('a').length).toBe(1);
});

function stateWith(text: string): EditorState {
  const view = openEditor(text, buildEditorExtensions({ inlineRenderingActive: false }));
  // Languages that have come are taken up by whatever happens next.
  view.dispatch({});
  return view.state;
}
const nodeAt = (state: EditorState, text: string) => syntaxTree(state).resolveInner(state.doc.toString().indexOf(text) + 1);

test.each`
  block                                                      | text      | node
  ${'```c\nint x;\n```'}                                     | ${'int'}  | ${'PrimitiveType'}
  ${'```js title\nlet x;\n```'}                              | ${'let'}  | ${'let'}
  ${'```unknown\nlet x;\n```'}                               | ${'let'}  | ${'CodeText'}
  ${'```text\n5% off\n```'}                                  | ${'off'}  | ${'CodeText'}
  ${'```html\n<script type="module">let x</script>\n```'}    | ${'let'}  | ${'let'}
  ${'```html\n<script type="text/babel"><b/></script>\n```'} | ${'<b/>'} | ${'JSXSelfClosingTag'}
  ${'```html\n<style lang="scss">b {}</style>\n```'}         | ${'b {'}  | ${'StyleText'}
`('$block is read as $node', ({ block, text, node }) => {
  expect(nodeAt(stateWith(block), text).name).toBe(node);
});

test('nothing within a code block folds', () => {
  const state = stateWith('```json\n{\n"a": [\n1\n]\n}\n```\n\n```js\nfunction a() {\n1\n}\n```');
  const foldableLines = Array.from({ length: state.doc.lines }, (_, i) => state.doc.line(i + 1)).filter(({ from, to }) =>
    foldable(state, from, to),
  );
  expect(foldableLines).toEqual([]);
});

test('SQL completes its keywords in small letters', async () => {
  const state = stateWith('```sql\nsel\n```');
  const pos = state.doc.line(2).to;
  const results = await Promise.all(
    state.languageDataAt<CompletionSource>('autocomplete', pos).map((source) => source(new CompletionContext(state, pos, true))),
  );
  expect(results.flatMap((result) => result?.options ?? []).map(({ label }) => label)).toContain('select');
});
