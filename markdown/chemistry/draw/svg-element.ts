const escapes: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' };
export const escapeMarkup = (text: string) => text.replace(/[&<>"]/g, (character) => escapes[character]);

export type Attributes = Record<string, string | number>;

/** An element of a drawing. It needs no page, so a worker writes the same markup as the interface. */
export class SvgElement {
  readonly children: (SvgElement | string)[];

  constructor(
    readonly name: string,
    readonly attributes: Attributes = {},
    ...children: (SvgElement | string)[]
  ) {
    this.children = children;
  }

  append(...children: (SvgElement | string)[]): this {
    for (const child of children) this.children.push(child);
    return this;
  }

  innerMarkup(): string {
    let markup = '';
    for (const child of this.children) markup += typeof child === 'string' ? escapeMarkup(child) : child.outerMarkup();
    return markup;
  }

  outerMarkup(): string {
    let attributes = '';
    for (const [name, value] of Object.entries(this.attributes)) attributes += ` ${name}="${escapeMarkup(String(value))}"`;
    return `<${this.name}${attributes}>${this.innerMarkup()}</${this.name}>`;
  }
}
