// The ids, classes and attributes by which the parts of the page find rendered text. The engine writes those of the blocks.

export const elementIds = {
  /** The scrolling element of the pane. */
  preview: 'preview',
  /** The page column inside it. */
  column: 'preview-right',
  /** A probe as wide as the text is laid out. */
  ruler: 'container-ruller',
  /** The rendered HTML. */
  content: 'preview-content',
  toc: 'toc',
  tocContent: 'toc_container',
  /** Both panes of the edit page. It holds the focus while no document has it. */
  panes: 'editor_preview_container',
  messages: 'bubble-container',
  editorPane: 'document_editor',
  previewPane: 'document_preview',
  resizer: 'editor-preview-resizer',
  /** The round button that goes to the other pane. */
  paneSwitch: 'pane-switch',
  editorContent: 'editor-content-wrapper',
} as const;

/** A top-level block carries this prefix with its first line, then `lineClass`, then each of its lines as a class. */
export const blockClassPrefix = 'preview-paragraph-';
export const lineClass = 'preview-line';

/** Lines count from 0 in the text of the editor. */
export const lineAttributes = {
  start: 'data_line_start',
  /** The last line. */
  end: 'data_line_end',
  /** The first line and the line after the last, joined by a comma. */
  range: 'data_line',
  count: 'count_line',
  /** On items: the first line of their list. */
  parentStart: 'data_parent_line_start',
} as const;
