import { escapeText } from '../../engine/sources';

export const escapeAttribute = (text: string): string => escapeText(text).replaceAll('"', '&quot;');

/** Few texts of a drawing have such characters. */
const hasSpecial = /[&<>"]/;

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
    for (const child of this.children) markup += typeof child === 'string' ? escapeText(child) : child.outerMarkup();
    return markup;
  }

  outerMarkup(): string {
    let tag = `<${this.name}`;
    for (const name in this.attributes) {
      const value = this.attributes[name];
      tag += ` ${name}="${typeof value === 'string' && hasSpecial.test(value) ? escapeAttribute(value) : value}"`;
    }
    return `${tag}>${this.innerMarkup()}</${this.name}>`;
  }
}
