import type { ParserOptions } from '../engine/options';
import { onRenderBegin } from '../engine/render-state';
import { uid } from '../engine/text';

type Ids = Map<string, string[]>;

let last: Ids = new Map();
let current: Ids = new Map();
let isDocument = false;
onRenderBegin((scope) => {
  isDocument = scope === 'document';
  if (!isDocument) return;
  last = current;
  current = new Map();
});

/**
 * An id that no other drawing of the page has. In a document that is rendered while it is written, each molecule keeps the one
 * it had: only changed blocks are put into the page anew.
 */
export function drawingId(smiles: string, { lineNumbering }: ParserOptions): string {
  if (!lineNumbering || !isDocument) return uid();
  const ids = current.get(smiles) ?? [];
  current.set(smiles, ids);
  const id = last.get(smiles)?.[ids.length] ?? uid();
  ids.push(id);
  return id;
}
