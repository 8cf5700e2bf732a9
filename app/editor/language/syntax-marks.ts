import { syntaxTree } from '@codemirror/language';
import type { EditorState, Range } from '@codemirror/state';
import { Decoration, type DecorationSet, type EditorView, ViewPlugin, type ViewUpdate } from '@codemirror/view';
import { inlineMathLatexCommands } from './latex-tables';
import { editorLatexEnvironments, editorMathEnvironments, knownLatexCommands } from './qmd-grammar';

const mark = (name: string) => Decoration.mark({ class: `cm-${name}` });
const codeBlock = mark('codeBlock');
const markOf = new Map(
  Object.entries({
    BlockMultiMathDelimiter: mark('blockMathDelimiter'),
    BlockMultiMathVerboseDelimiter: mark('blockMathDelimiter'),
    InlineMath: mark('inlineMath'),
    InlineMathContent: mark('inlineMathContent'),
    InlineMathStartDelimiter: mark('inlineMathStartDelimiter'),
    InlineMathStopDelimiter: mark('inlineMathStopDelimiter'),
    InlineMultiMath: mark('inlineMultiMath'),
    InlineMultiMathContent: mark('inlineMultiMathContent'),
    InlineMultiMathStartDelimiter: mark('inlineMathStartDelimiter'),
    InlineMultiMathStopDelimiter: mark('inlineMathStopDelimiter'),
    InlineCode: mark('inlineCode'),
  }),
);

/** A box of its own, or the browser's spelling check would read the word together with its neighbours. */
const unchecked = Decoration.mark({
  class: 'cm-ignoreSpellCheck',
  attributes: { spellcheck: 'false', style: 'display: inline-block' },
});
/** A line could break on both sides of such a box, and a name would stand apart from its brace. */
const unbroken = Decoration.mark({ attributes: { style: 'white-space: pre' } });
const knownWords = new Map([
  ['tagName', new Set([...knownLatexCommands, ...inlineMathLatexCommands.map(({ label }) => label)])],
  ['variableName.special', new Set([...editorLatexEnvironments, ...editorMathEnvironments])],
]);

function markLines({ doc }: EditorState, from: number, to: number, marks: Range<Decoration>[]): void {
  for (let line = doc.lineAt(from); ; line = doc.line(line.number + 1)) {
    if (line.length) marks.push(codeBlock.range(line.from, line.to));
    if (line.to >= to) break;
  }
}

/** Marks what is in sight, as far as it has been parsed. */
function syntaxMarks({ state, visibleRanges }: EditorView): DecorationSet {
  const marks: Range<Decoration>[] = [];
  const tree = syntaxTree(state);
  for (const visible of visibleRanges) {
    tree.iterate({
      ...visible,
      enter(node) {
        const from = Math.max(visible.from, node.from);
        const to = Math.min(visible.to, node.to);
        if (from >= to) return;
        if (node.name === 'FencedCode' || node.name === 'CodeBlock') markLines(state, from, to, marks);
        const decoration = markOf.get(node.name) ?? (knownWords.get(node.name)?.has(state.sliceDoc(from, to)) && unchecked);
        if (decoration) marks.push(decoration.range(from, to));
        const isInBraces = decoration === unchecked && /^\{.*\}$/.test(state.sliceDoc(from - 1, to + 1));
        if (isInBraces) marks.push(unbroken.range(from - 1, to + 1));
      },
    });
  }
  return Decoration.set(marks, true);
}

export const syntaxMarksPlugin = ViewPlugin.fromClass(
  class {
    decorations: DecorationSet;
    constructor(view: EditorView) {
      this.decorations = syntaxMarks(view);
    }
    update({ docChanged, viewportChanged, startState, state, view }: ViewUpdate) {
      // The parser may get on without any change of the text.
      if (docChanged || viewportChanged || syntaxTree(startState) !== syntaxTree(state)) this.decorations = syntaxMarks(view);
    }
  },
  { decorations: ({ decorations }) => decorations },
);
