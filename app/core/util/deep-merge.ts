type Fields = Record<string, unknown>;
const isRecord = (value: unknown): value is Fields =>
  typeof value === 'object' && value !== null && Object.getPrototypeOf(value) === Object.prototype;

/** Changes `target` until it matches `source`, in place. Its own further keys go, unless they are to be kept. */
export function deepMerge(target: object, source: object, keepMissing = false): true {
  const into = target as Fields;
  const from = source as Fields;
  for (const key of Object.keys(into)) {
    if (!Object.hasOwn(from, key)) {
      if (!keepMissing) delete into[key];
    } else if (isRecord(into[key]) && isRecord(from[key])) deepMerge(into[key], from[key], keepMissing);
    else into[key] = from[key];
  }
  for (const key of Object.keys(from)) if (!Object.hasOwn(into, key)) into[key] = from[key];
  return true;
}
