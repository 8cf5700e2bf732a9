import type { Picture } from './picture';

/** Pairs of texts that stand before and after a formula. */
export interface Delimiters {
  inline: readonly [string, string];
  display: readonly [string, string];
}

/** What was read. Both texts are empty when nothing was recognised. */
export interface Reading {
  /** In the dialect of notes. */
  text: string;
  /** Only when the whole picture is one formula; without delimiters. */
  latex: string;
  confidence: number;
}

/** What the process for recognition can be asked, and what it answers. */
export interface Tasks {
  /** Text, typeset. Nothing when there is nothing to see. */
  draw(text: string): Picture | undefined;
  /** A picture from outside, upright and without what cameras write into it. Nothing when it is no picture. */
  take(bytes: Uint8Array): Picture | undefined;
  /** What such a picture says. */
  read(bytes: Uint8Array, delimiters: Delimiters): Reading;
}
export type Task = keyof Tasks;
export type Request = { [Name in Task]: { task: Name; input: Parameters<Tasks[Name]> } }[Task];
export type Answer = ReturnType<Tasks[Task]>;
