/** Text that is already HTML. */
export class Html {
  constructor(readonly text: string) {}
}

const entities: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#39;' };
const escaped = (value: unknown) => String(value ?? '').replace(/[&<>"']/g, (sign) => entities[sign]);
const written = (value: unknown): string =>
  Array.isArray(value) ? value.map(written).join('') : value instanceof Html ? value.text : value === false ? '' : escaped(value);

/** Writes HTML. Every value is escaped unless it is HTML itself. */
export const html = (parts: TemplateStringsArray, ...values: unknown[]) =>
  new Html(parts.reduce((text, part, i) => text + written(values[i - 1]) + part));
