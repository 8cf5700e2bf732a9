import type { KivoRecord } from '../../core/files/records';
import { KivoContentType } from '../../editor/worker/protocol';
import { contentTypeOf } from '../renders';

export type KivoFormat = 'text' | 'latex';

/** What is typed into the dialog that edits a kivo: the text, which always is the whole kivo, and the LaTeX that it may come from. */
export interface KivoDraft {
  text: string;
  latex: string;
  /** Typed by hand: the LaTeX no longer says the same, and is dropped when the kivo is saved. */
  isTextEdited: boolean;
}
/** Puts LaTeX into a line of text. */
export type ToInlineText = (latex: string) => string;

export const draftOf = (kivo?: KivoRecord): KivoDraft => ({ text: kivo?.text ?? '', latex: kivo?.latex ?? '', isTextEdited: false });

export const typeText = (draft: KivoDraft, text: string): KivoDraft => ({ ...draft, text, isTextEdited: true });
export const typeLatex = (latex: string, toText: ToInlineText): KivoDraft => ({ latex, text: toText(latex), isTextEdited: false });

/** What the preview shows and the server gets. */
export const contentOf = ({ text, latex, isTextEdited }: KivoDraft) => ({ text, latex: isTextEdited ? '' : latex });

export const isChanged = (draft: KivoDraft, before: KivoDraft) => draft.text !== before.text || draft.latex !== before.latex;
export const canSave = (draft: KivoDraft, before: KivoDraft) =>
  isChanged(draft, before) && !!(draft.isTextEdited ? draft.text : draft.latex).trim();

/** A text that never was LaTeX can't be edited as such. */
export const isTextOnly = (kivo: KivoRecord) => contentTypeOf(kivo) !== KivoContentType.latex && !kivo.latex;
export const formatOf = (kivo: KivoRecord): KivoFormat => (contentTypeOf(kivo) === KivoContentType.latex ? 'latex' : 'text');
