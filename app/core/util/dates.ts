// For other callers of the core: this application's own records keep their times as they came.
import type { Time } from '../files/records';

interface Dated {
  created_at?: Time;
  modified_at?: Time;
}

/** Turns the times of a record into dates, in place. */
export function parseDates(record: Dated): void {
  if (record.created_at) record.created_at = new Date(record.created_at);
  if (record.modified_at) record.modified_at = new Date(record.modified_at);
}

export const compareByModifiedDesc = (a: { modified_at: Date }, b: { modified_at: Date }) =>
  b.modified_at.getTime() - a.modified_at.getTime();
