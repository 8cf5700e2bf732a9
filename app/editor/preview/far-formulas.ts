// The strokes and sources of formulas make up nearly all nodes of a long document. Far out of sight a formula is a box of its
// size, with its text for those who search the page.

/** The first of a formula's sources, which stand before its drawing. */
const sources = '<mathml style="display: none;">';
const formula = 'mjx-container';
const spoken = 'mjx-assistive-mml';

/** HTML with boxes in place of its formulas. A pattern would have to look through all the strokes several times. */
export function withoutFormulas(html: string): string {
  let result = '';
  let done = 0;
  for (let start = html.indexOf(`<${formula}`); start >= 0; start = html.indexOf(`<${formula}`, done)) {
    const end = html.indexOf(`</${formula}>`, start);
    const sourcesStart = html.lastIndexOf(sources, start);
    result += html.slice(done, sourcesStart >= done ? sourcesStart : start);
    result += `${html.slice(start, html.indexOf('>', html.indexOf('<svg', start)) + 1)}</svg>`;
    const text = html.indexOf(`<${spoken}`, start);
    if (text >= 0 && text < end) {
      const inside = html.indexOf('>', text) + 1;
      result += `${html.slice(text, inside)}${html.slice(inside, end).replace(/<[^>]*>/g, '')}</${spoken}>`;
    }
    done = end;
  }
  return result + html.slice(done);
}

const formulasIn = (nodes: ChildNode[]): Element[] =>
  nodes.flatMap((node) => (node instanceof Element ? [...node.getElementsByTagName(formula)] : []));

/** Makes boxes of the formulas. */
export function leaveFormulas(nodes: ChildNode[]): void {
  for (const element of formulasIn(nodes)) {
    element.parentElement?.replaceChildren(element);
    const [drawing, text] = element.children;
    drawing?.replaceChildren();
    text?.replaceChildren(text.textContent ?? '');
  }
}

/** Puts the formulas of the same HTML into the boxes. All that stands between them stays, and so does what is selected there. */
export function bringFormulas(nodes: ChildNode[], whole: ChildNode[]): void {
  const formulas = formulasIn(whole);
  for (const [index, box] of formulasIn(nodes).entries())
    box.parentElement?.replaceChildren(...(formulas[index].parentElement?.childNodes ?? []));
}
