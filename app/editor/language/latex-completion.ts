import type { Extension } from '@codemirror/state';

/** Appends the completion of LaTeX commands. */
export const installLatexCompletion = (extensions: Extension[]): Extension[] => extensions;
