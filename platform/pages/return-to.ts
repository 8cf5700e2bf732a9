/** Where the browser goes after signing in: an address of this application, or else its first page. */
export function returnTarget(wanted: string | undefined, ownOrigin: string): string {
  try {
    const target = new URL(wanted ?? '/', ownOrigin);
    if (target.origin === ownOrigin) return target.href;
  } catch {}
  return `${ownOrigin}/`;
}
