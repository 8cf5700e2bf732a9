import { ensureSyntaxTree } from '@codemirror/language';
import type { EditorState } from '@codemirror/state';

const patience = 100;

/** The state with its text read up to a place: a busy machine may not have come to what was typed last. */
export function readUpTo(state: EditorState, end: number): EditorState {
  ensureSyntaxTree(state, end, patience);
  return state.update({}).state;
}
