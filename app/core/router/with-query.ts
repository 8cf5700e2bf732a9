type Value = string | number | null | undefined;

/** A path with its parameters, each encoded, in the order given. Those without a value are left out. */
export function withQuery(path: string, params: Record<string, Value>): string {
  const query = new URLSearchParams();
  for (const [name, value] of Object.entries(params)) if (value !== undefined && value !== null) query.append(name, String(value));
  return `${path}?${query}`;
}
