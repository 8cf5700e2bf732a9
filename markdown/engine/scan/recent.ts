const bound = 16;
const worthRemembering = 200;

/**
 * Remembers what was found out about the last few long texts. Rules ask about the same paragraph at each of its commands;
 * without this the time grows with the square of its length.
 */
export function rememberRecent<T>(findOut: (text: string) => T): (text: string) => T {
  const recent = new Map<string, T>();
  return (text) => {
    if (text.length < worthRemembering) return findOut(text);
    const known = recent.get(text);
    const found = known ?? findOut(text);
    // Set again, so that the text used last stays longest.
    recent.delete(text);
    recent.set(text, found);
    if (recent.size > bound) recent.delete(recent.keys().next().value as string);
    return found;
  };
}
