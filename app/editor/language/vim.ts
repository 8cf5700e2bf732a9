import type { Extension } from '@codemirror/state';
import type { EditorView } from '@codemirror/view';

// Few people use these keys, and their code is as large as half the editor: it comes when they are chosen.
let loaded: typeof import('@replit/codemirror-vim') | undefined;

export async function loadVim(): Promise<void> {
  loaded = await import('@replit/codemirror-vim');
}

/** Nothing before `loadVim` has finished. */
export const vimKeyMap = (): Extension => loaded?.vim() ?? [];

export const vimState = (view: EditorView): { insertMode: boolean } | null => loaded?.getCM(view)?.state.vim ?? null;
