export type SearchParams = { q: string } & Partial<Record<'autocorrect' | 'from' | 'size', string>>;

/** The home search that an address names. */
export function parseSearchParams(query: string): SearchParams {
  const params = new URLSearchParams(query);
  const given = (['autocorrect', 'from', 'size'] as const).flatMap((name) => {
    const value = params.get(name);
    return value === null ? [] : [[name, value]];
  });
  return { q: params.get('q') ?? '', ...Object.fromEntries(given) };
}
