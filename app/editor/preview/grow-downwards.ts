import { elementIds } from './elements';

let isHeld = false;

/**
 * Lets a block that is about to change, or to get a new one above it, push down what follows. When text in sight grows the
 * browser would hold what is below, and the text that is being written would grow out of the pane.
 */
export function growDownwards(block: ChildNode | null): void {
  const pane = !isHeld && block instanceof Element && block.closest<HTMLElement>(`#${elementIds.preview}`);
  if (!pane || pane.scrollTop <= 0 || block.getBoundingClientRect().bottom <= pane.getBoundingClientRect().top) return;
  isHeld = true;
  pane.style.overflowAnchor = 'none';
  // The new layout comes with the next frame.
  requestAnimationFrame(() =>
    requestAnimationFrame(() => {
      isHeld = false;
      pane.style.overflowAnchor = '';
    }),
  );
}
