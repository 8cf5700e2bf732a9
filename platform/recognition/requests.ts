import type { Picture } from './picture';
import type { Stroke } from './strokes/ink';

export type Pair = readonly [string, string];
/** What stands before and after a formula. */
export interface Delimiters {
  inline: Pair;
  display: Pair;
}
export const between = (latex: string, [open, close]: Pair) => open + latex + close;

/** What was read. Both texts are empty when nothing was recognised. */
export interface Reading {
  /** In the dialect of notes. */
  text: string;
  /** Only when all of it is one formula; without delimiters. */
  latex: string;
  confidence: number;
}
export const nothing: Reading = { text: '', latex: '', confidence: 0 };

export interface Read extends Reading {
  /** What was read, typeset. */
  rendered?: Picture;
}

export interface DrawingRequest {
  /** Names the drawing, so that a further stroke costs only its own time. */
  id: string;
  strokes: Stroke[];
  /** Missing where the drawing is no formula. */
  delimiters?: Delimiters;
}

/** What the processes for recognition can be asked, and what they answer. */
export interface Tasks {
  /** Makes the next answer fast. */
  wake(next: 'drawings' | 'pictures'): void;
  /** A text or, when it is given, a formula, typeset. Nothing when there is nothing to see. */
  typeset(content: { text: string; latex: string }): Picture | undefined;
  /** A picture from outside, upright and without what cameras write into it. Nothing when it is no picture. */
  take(bytes: Uint8Array): Picture | undefined;
  /** What such a picture says. */
  read(bytes: Uint8Array, delimiters: Delimiters): Read;
  /** What was drawn, as a picture and, with delimiters, as a formula. */
  readDrawing(drawing: DrawingRequest): Read & { original: Picture };
}
export type Task = keyof Tasks;
export type Request = { [Name in Task]: { task: Name; input: Parameters<Tasks[Name]> } }[Task];
export type Answer = ReturnType<Tasks[Task]>;
