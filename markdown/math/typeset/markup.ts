/** A node as the worker-side DOM keeps it; text has a value in place of children. */
export interface LightNode {
  kind: string;
  attributes?: Record<string, string>;
  children?: LightNode[];
  value?: string;
}

const escapeText = (text: string) => text.replace(/&/g, '&amp;').replace(/</g, '&lt;').replace(/>/g, '&gt;');
// A drawing is made of thousands of values, and hardly one has anything to escape.
const escapeAttribute = (value: string) =>
  value.includes('"') || value.includes('&') ? value.replace(/&/g, '&amp;').replace(/"/g, '&quot;') : value;

/**
 * The markup of a drawing. The worker-side DOM has a writer of its own, which leaves quotes in links and styles as they are,
 * so that an address from the document could go on as further attributes.
 */
export function markupOf(node: LightNode | Element, nameOutline = (outline: string) => outline): string {
  if (!('children' in node && Array.isArray(node.children)))
    return 'outerHTML' in node ? node.outerHTML : escapeText(String(node.value ?? ''));
  const { kind, attributes, children } = node as LightNode;
  let markup = `<${kind}`;
  for (const name in attributes) {
    const value = escapeAttribute(String(attributes[name]));
    markup += ` ${name}="${name === 'd' ? nameOutline(value) : value}"`;
  }
  markup += '>';
  for (const child of children as LightNode[]) markup += markupOf(child, nameOutline);
  return `${markup}</${kind}>`;
}
