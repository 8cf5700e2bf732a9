import { type Change, presentableDiff } from '@codemirror/merge';
import { ChangeSet } from '@codemirror/state';
import { withWholeWords } from './whole-words';

export interface UnifiedDiff {
  changes: readonly Change[];
  /** Inserts into the older text what was added. */
  origToUnified: ChangeSet;
  /** Inserts into the newer text what was removed. */
  docToUnified: ChangeSet;
}

/** Long texts that have little in common are compared coarsely: nobody waits seconds for a finer answer. */
const LIMITS = { scanLimit: 1000, timeout: 500 };

/**
 * One text that holds both texts: what they share once, and at each change the removed piece before the added one.
 * Both change sets lead to it.
 */
export function buildUnifiedDiff(older: string, newer: string): UnifiedDiff {
  const changes = withWholeWords(presentableDiff(older, newer, LIMITS), older, newer);
  const added = changes.map(({ toA, fromB, toB }) => ({ from: toA, insert: newer.slice(fromB, toB) }));
  const removed = changes.map(({ fromA, toA, fromB }) => ({ from: fromB, insert: older.slice(fromA, toA) }));
  return { changes, origToUnified: ChangeSet.of(added, older.length), docToUnified: ChangeSet.of(removed, newer.length) };
}
