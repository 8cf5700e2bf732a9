/** What the main view shows. */
export enum MainScreen {
  NONE = 'NONE',
  EDIT_NOTE = 'EDIT_NOTE',
  /** A PDF's page images. */
  PDF = 'PDF',
  EDIT_ARTICLE = 'EDIT_ARTICLE',
  PREVIEW_NOTE = 'PREVIEW_NOTE',
  /** A PDF's converted text. */
  PREVIEW_PDF = 'PREVIEW_PDF',
  HISTORY_NOTE = 'HISTORY_NOTE',
  HOME = 'HOME',
  KIVO = 'KIVO',
}

export enum DocEditorLayout {
  TWO_PANES = 0,
  ONE_PANE_EDITOR = 1,
  ONE_PANE_PREVIEW = 2,
}
