import type { User } from '../jobs/places';

/** A text in the dialect, and what is wanted of its file. */
export interface Source {
  text: string;
  /** The name of the file, without its ending. */
  filename: string;
  /** What the user chose for this format: font, size, language. */
  options: Record<string, unknown>;
  /** An empty folder for all that is written on the way. */
  folder: string;
  /** Who waits for it. */
  user: User;
  /** Aborted when nobody wants the file any more. */
  signal?: AbortSignal;
}
export interface Converted {
  /** Its path. */
  file: string;
  /** What the file lacks, as a sentence for the user. */
  remark?: string;
}

/** Writes the file into the folder of the source. Runs as a job: a failure is tried again. */
export type Convert = (source: Source) => Promise<Converted>;

export interface Format {
  type: string;
  /** Other programs make it, which takes seconds at least. */
  isSlow: boolean;
  convert: Convert;
}

/** This file can't be made, now or later: for want of a program, or by the text itself. The user reads the message. */
export class CannotConvert extends Error {}
