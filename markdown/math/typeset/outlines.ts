// A few hundred outlines of signs make up most of the HTML of a document with formulas. Whoever keeps such HTML can have a short name
// in place of each, and needs this list to show it.

const outlines: string[] = [];
const names = new Map<string, string>();
/** Lines that are drawn for one formula alone have outlines too. */
const mostOutlines = 10_000;

/** The name of an outline, as the value of its attribute. */
export function nameOutline(outline: string): string {
  const known = names.get(outline);
  if (known || outlines.length >= mostOutlines) return known ?? outline;
  const name = `#${outlines.push(outline) - 1}`;
  names.set(outline, name);
  return name;
}

/** All that were named since there were so many. */
export const outlinesFrom = (count: number): string[] => outlines.slice(count);

/** HTML with the outlines themselves in place of their names. */
export const withOutlines = (html: string, list: string[] = outlines): string =>
  html.replace(/(?<= d=")#(\d+)(?=")/g, (name, index) => list[index] ?? name);
