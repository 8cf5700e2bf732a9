/** Within one window height above and below the window. */
export function isElementInExtendedViewport(element: Element): boolean {
  const { top, bottom } = element.getBoundingClientRect();
  return top < 2 * window.innerHeight && bottom > -window.innerHeight;
}

const heightOf = (element: HTMLElement) => element.offsetHeight + (Number.parseFloat(getComputedStyle(element).marginBottom) || 0);

function placeholder(place: 'top' | 'bottom', height: number): HTMLElement {
  const element = document.createElement('div');
  element.className = `placeholder ${place}-placeholder`;
  element.style.height = `${height}px`;
  return element;
}

/**
 * Takes the blocks far from the window out of the pane and puts boxes of their height in their place, so that each step of a
 * resize lays out a few blocks only. Returns what brings them back.
 */
export function standInFor(pane: HTMLElement): () => void {
  const elements = [...pane.children].filter((child) => child instanceof HTMLElement);
  const near = elements.map(isElementInExtendedViewport);
  const firstNear = near.indexOf(true);
  const above = elements.filter((_, index) => !near[index] && (firstNear < 0 || index < firstNear));
  const below = elements.filter((_, index) => !near[index] && firstNear >= 0 && index > firstNear);
  const sum = (far: HTMLElement[]) => far.reduce((height, element) => height + heightOf(element), 0);
  const heights = { top: sum(above), bottom: sum(below) };
  const nodes = [...pane.childNodes];
  pane.replaceChildren(
    ...(heights.top > 0 ? [placeholder('top', heights.top)] : []),
    ...elements.filter((_, index) => near[index]),
    ...(heights.bottom > 0 ? [placeholder('bottom', heights.bottom)] : []),
  );
  return () => pane.replaceChildren(...nodes);
}
