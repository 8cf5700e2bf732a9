import type { EditorView } from '@codemirror/view';

/** A place in the text: line from 0, column from 0 in UTF-16 units. */
export interface EditorPosition {
  line: number;
  ch: number;
}

export interface SelectionRecord {
  from: EditorPosition & { nativeIndex: number };
  to: EditorPosition & { nativeIndex: number };
}

/** What a mark was when it was placed. Later edits move the mark, not its record. */
export interface TextMarkRecord {
  from: number;
  to: number;
  className?: string;
  css?: string;
  text: string;
}

export interface MarkOptions {
  className?: string;
  css?: string;
  /** Shown as a tooltip. */
  title?: string;
}

export interface OffsetMarkOptions extends MarkOptions {
  /** Opens the fold that hides the start. */
  unFold?: boolean;
  /** The offsets count UTF-8 bytes. */
  noteSearch?: boolean;
}

export interface MarkEntry {
  textMarker?: TextMarkRecord | null;
  line?: number;
}

export type KeyMap = 'vim' | 'sublime';
export type ScrollPlace = { y?: 'start' | 'center' | 'end'; yMargin?: number };
export type Rectangle = NonNullable<ReturnType<EditorView['coordsAtPos']>>;

export interface ScrollInfo {
  clientHeight: number;
  clientWidth: number;
  height: number;
  left: number;
  top: number;
  width: number;
}

/** An article's text without its front matter, and what of the front matter is shown. */
export interface RenderedPart {
  content: string;
  title: string;
  authors: string;
  /** The line of the editor on which `content` begins. */
  contentStartLine: number;
}
