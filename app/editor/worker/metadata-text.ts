/**
 * A value of the front matter as text. Writers also give lists and numbers, and names in a list keep the backslash that
 * protects their "@" from the YAML parser.
 */
export function metadataText(value: unknown): string {
  if (value === null || value === undefined) return '';
  if (Array.isArray(value)) return value.map(metadataText).join(', ');
  return String(value).replaceAll('\\@', '@');
}
