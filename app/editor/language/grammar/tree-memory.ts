import type { Tree } from '@lezer/common';

/** Keeps the trees of the texts used last, between one and two times the capacity. A tree must depend on nothing but its text. */
export function treeMemory(capacity: number): (text: string, parse: (text: string) => Tree) => Tree {
  let recent = new Map<string, Tree>();
  let older = new Map<string, Tree>();
  return (text, parse) => {
    const known = recent.get(text);
    if (known) return known;
    if (recent.size >= capacity) [older, recent] = [recent, new Map()];
    const tree = older.get(text) ?? parse(text);
    recent.set(text, tree);
    return tree;
  };
}
