import { defineLanguageFacet, sublanguageProp } from '@codemirror/language';
import type { EditorState } from '@codemirror/state';
import type { SyntaxNode } from '@lezer/common';
import type { MarkdownConfig } from '@lezer/markdown';
import { editorMathEnvironments } from '../qmd-grammar';

const opener = /^\s*(?:\$\$|\\\[|\\begin\{([^}]*)\})/;
const openerLength = 40;

export function opensMath(text: string): boolean {
  const open = opener.exec(text);
  return !!open && (open[1] === undefined || editorMathEnvironments.includes(open[1]));
}

export const isUnfinishedMath = ({ name, from }: SyntaxNode, state: EditorState) =>
  name === 'SkippedText' && opensMath(state.sliceDoc(from, from + openerLength));

export const unfinishedMathData = defineLanguageFacet();

/** A formula is typed before its end marker. Until that is there its text belongs to nothing, but should be completed as maths. */
export const unfinishedMath: MarkdownConfig = {
  props: [
    sublanguageProp.add({
      Document: [
        {
          type: 'replace',
          facet: unfinishedMathData,
          test: isUnfinishedMath,
        },
      ],
    }),
  ],
};
