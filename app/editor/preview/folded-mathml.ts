import { escape as escapeText } from 'lodash-es';

// The MathML of a formula is there to be copied, and makes up most of the nodes of a document. In the page it stands as text, one
// node for each format, until somebody asks for it.

const mathml = /(<(mathmlword|mathml) style="display: none;">)(.*?)(?=<\/\2>)/gs;
const formula = '.math-inline, .math-block';

export const foldMathml = (html: string): string => html.replace(mathml, (_all, tag, _name, content) => tag + escapeText(content));

export function unfoldMathml(root: Element): void {
  for (const source of root.querySelectorAll('mathml, mathmlword'))
    if (!source.firstElementChild) source.innerHTML = source.textContent ?? '';
}

/** The formula under a click gets its elements before the menu reads them. */
export function unfoldClicked({ target }: Event): void {
  let clicked = target instanceof Element ? target.closest(formula) : null;
  while (clicked) {
    unfoldMathml(clicked);
    clicked = clicked.parentElement?.closest(formula) ?? null;
  }
}
