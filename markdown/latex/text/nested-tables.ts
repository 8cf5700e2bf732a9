import { doubleAngleBracketUuidPattern } from '../../engine/scan/patterns';
import { renderState } from '../render-state';
import { generateUniqueId, restore } from './placeholders';

interface NestedTable {
  content: string;
  /** The nested tables around this one; none when it stands directly in the outermost. */
  parents: string[];
}

// The rows of a table in a cell would cut the table around it. Its source waits here until the text of that cell is parsed.
const cutOut = renderState(() => ({ tables: new Map<string, NestedTable>() }));

/** Keeps the source of a nested table, and gives what stands in its place. */
function pushSubTabular(source: string): string {
  const id = generateUniqueId();
  for (const [, inner] of source.matchAll(doubleAngleBracketUuidPattern)) cutOut.tables.get(inner)?.parents.push(id);
  cutOut.tables.set(id, { content: restore(source), parents: [] });
  return `<<${id}>>`;
}

const marker = /\\(begin|end)\s*\{tabular\}/g;

/** Cuts out all tables of a table's body, the innermost first. */
export function cutNestedTables(body: string): string {
  const open = [''];
  let done = 0;
  for (const { 0: found, 1: command, index } of body.matchAll(marker)) {
    if (command === 'begin') {
      open.push(open.pop() + body.slice(done, index), '');
      done = index;
    } else if (open.length > 1) {
      const source = open.pop() + body.slice(done, index + found.length);
      open.push(open.pop() + pushSubTabular(source));
      done = index + found.length;
    }
  }
  return open.join('') + body.slice(done);
}

/** A cell's text with its nested tables back in it; undefined when it has none. */
export function getSubTabular(text: string): { content: string; parents: string[] } | undefined {
  let parents: string[] | undefined;
  const content = text.replace(doubleAngleBracketUuidPattern, (name, id) => {
    const table = cutOut.tables.get(id);
    parents ??= table?.parents;
    return table?.content ?? name;
  });
  return parents && { content, parents };
}
