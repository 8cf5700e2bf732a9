// What is selected in the preview and copied. The browser leaves formulas out of the plain text, since they are drawings.

const drawing = '.math-inline, .math-block, .smiles, .smiles-inline';
const outsideDrawings = `:not(:is(${drawing}) *)`;
/** Environments that stand in a text without dollars. */
const displays = /^\\begin\{(equation|align|alignat|flalign|gather|multline|eqnarray)\*?\}/;

/** How a drawing is written. */
function sourceOf(element: Element): string {
  const source = (name: string) => element.querySelector(name)?.textContent?.trim();
  const latex = source('latex');
  if (latex === undefined) return source('smiles') ?? element.textContent ?? '';
  if (element.matches('.math-inline')) return `$${latex}$`;
  return displays.test(latex) ? latex : `$$\n${latex}\n$$`;
}

// Colours are left to the text into which it is pasted: those of a dark page could not be read there.
const inherited = ['font-family', 'font-style', 'font-weight', 'text-align', 'white-space'];
const others = ['border-top', 'border-right', 'border-bottom', 'border-left', 'border-collapse', 'padding'];

/** Writes onto a copy what the style sheets say: documents and mails don't have them. */
function keepLook(element: Element, copy: Element): void {
  const look = getComputedStyle(element);
  if (look.display === 'none' || element.matches('clipboard-copy')) copy.remove();
  if (!(copy instanceof HTMLElement) || !element.parentElement) return;
  const around = getComputedStyle(element.parentElement);
  const changed = inherited.filter((name) => look.getPropertyValue(name) !== around.getPropertyValue(name));
  for (const name of [...changed, ...others]) copy.style.setProperty(name, look.getPropertyValue(name));
}

function htmlOf(range: Range, elements: Element[]): string {
  const holder = document.createElement('div');
  holder.append(range.cloneContents());
  const copies = holder.querySelectorAll(outsideDrawings);
  for (const [index, element] of elements.entries()) {
    // Beside the strokes stand the sources, unseen.
    const strokes = element.matches(drawing) && element.querySelector(':scope > :is(mjx-container, svg)');
    if (strokes) copies[index].replaceChildren(strokes.cloneNode(true));
    else keepLook(element, copies[index]);
  }
  return holder.innerHTML;
}

/** The text as the browser copies it, with sources in place of the drawings. */
function textOf(range: Range, drawings: Element[], pane: Element): string {
  // Only what is laid out has lines, and cells with tabs between them.
  const stage = pane.cloneNode(false) as HTMLElement;
  stage.removeAttribute('id');
  Object.assign(stage.style, { position: 'fixed', opacity: '0' });
  stage.append(range.cloneContents());
  stage.querySelectorAll(`:is(${drawing})${outsideDrawings}`).forEach((copy, index) => {
    const source = document.createElement('span');
    source.style.whiteSpace = 'pre';
    source.textContent = sourceOf(drawings[index]);
    copy.replaceWith(source);
  });
  pane.after(stage);
  const text = stage.innerText;
  stage.remove();
  return text;
}

/** Copies a selection with formulas: as plain text they are LaTeX, as rich text what is seen. Any other is left to the browser. */
export function copyWithFormulas(event: ClipboardEvent, pane: Element): void {
  const selection = getSelection();
  if (!selection?.rangeCount || !event.clipboardData) return;
  const range = selection.getRangeAt(0).cloneRange();
  const elementAround = ({ commonAncestorContainer: node }: Range) => (node instanceof Element ? node : node.parentElement);
  const inside = elementAround(range)?.closest(drawing);
  if (inside) range.selectNode(inside);
  const around = elementAround(range);
  if (range.collapsed || !around || !pane.contains(around)) return;
  const elements = [...around.querySelectorAll(outsideDrawings)].filter((element) => range.intersectsNode(element));
  const drawings = elements.filter((element) => element.matches(drawing));
  if (!drawings.length) return;
  event.clipboardData.setData('text/plain', textOf(range, drawings, pane));
  event.clipboardData.setData('text/html', htmlOf(range, elements));
  event.preventDefault();
}
