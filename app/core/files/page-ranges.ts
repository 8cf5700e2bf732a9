/** Full-width characters, as Asian keyboards type them, become the plain ones. */
export const normalizeFullWidth = (text: string) =>
  text
    .replace(/[\uFF01-\uFF5E]/g, (char) => String.fromCharCode(char.charCodeAt(0) - 0xfee0))
    .replaceAll('、', ',')
    .replaceAll('ー', '-');

/** Such as "1-3, 5, 7-". Negative numbers count from the end; an open range goes to the last page. */
export function isValidPageRanges(text: unknown): boolean {
  if (text === undefined || text === null || text === '') return true;
  if (typeof text !== 'string') return false;
  const isRange = (part: string) => {
    const found = /^(-?\d+)(-(-?\d+)?)?$/.exec(part);
    if (!found) return false;
    const start = Number(found[1]);
    const end = found[3] ? Number(found[3]) : found[2] ? -1 : start;
    const backwards = start > end && start > 0 === end > 0;
    return start !== 0 && end !== 0 && !backwards;
  };
  return normalizeFullWidth(text).replace(/\s/g, '').split(',').every(isRange);
}
