/** Whether the open document's text is on the server. */
export const DocumentSaveState = { clean: 'clean', unsaved: 'unsaved', saving: 'saving' } as const;
export type DocumentSaveState = (typeof DocumentSaveState)[keyof typeof DocumentSaveState];
