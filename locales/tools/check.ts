import { entriesOf, type Table } from './tables';

const pluralForm = /_(one|few|many|other)$/;
const found = (text: string, pattern: RegExp) => text.match(pattern) ?? [];
const placeholders = (text: string) => found(text, /\{\{\w+\}\}/g).sort();
const tags = (text: string) => found(text, /<\/?\d+>|<br\/>/g);
const lineBreaks = (text: string) => found(text, /\n/g);

const same = (a: string[], b: string[]) => a.join() === b.join();

/** Tags may change places with the words around them, but each opens and closes inside the same parent. */
function nesting(text: string): string[] | undefined {
  const open: string[] = [];
  const paths: string[] = [];
  for (const tag of tags(text)) {
    if (tag === '<br/>') paths.push([...open, 'br'].join('>'));
    else if (tag[1] !== '/') paths.push([...open, tag].join('>')) && open.push(tag);
    else if (open.pop() !== tag.replace('/', '')) return undefined;
  }
  return open.length ? undefined : paths.sort();
}

/** What in a translated table would break a screen, measured against the English one. */
export function checkTable(english: Table, table: Table): string[] {
  const texts = new Map(entriesOf(table));
  const reference = new Map(entriesOf(english));
  const problems: string[] = [];
  if (!same([...texts.keys()], [...reference.keys()])) problems.push('The keys, or their order, are not those of the English table.');
  for (const [key, text] of texts) {
    const original = reference.get(key);
    if (original === undefined) continue;
    if (!text) problems.push(`${key}: still to be translated`);
    else if (!samePlaceholders(key, text, original, reference)) problems.push(`${key}: other placeholders than "${original}"`);
    else if (!same(nesting(text) ?? ['broken'], nesting(original) ?? [])) problems.push(`${key}: other tags than "${original}"`);
    else if (lineBreaks(text).length !== lineBreaks(original).length) problems.push(`${key}: other line breaks than "${original}"`);
  }
  return problems;
}

/** A plural form may name what any form of its base names: English "one" can do without the count, Russian can't. */
function samePlaceholders(key: string, text: string, original: string, reference: Map<string, string>): boolean {
  if (same(placeholders(text), placeholders(original))) return true;
  return pluralForm.test(key) && same(placeholders(text), placeholders(reference.get(key.replace(pluralForm, '_other')) ?? ''));
}
