import { countFirst } from '../../core/util/count-first';
import { elementIds } from './elements';

/** The first block that reaches below this height of the window. */
export function firstBelow({ children }: Element, top: number): Element | undefined {
  return children[countFirst(children.length, (block) => children[block].getBoundingClientRect().bottom <= top)];
}

let release = 0;

/**
 * Call it before the text changes, and what it gives afterwards: the block at the top of the pane stays there, and all that grows
 * in sight grows downwards. The browser would rather hold what is below, and a text that is being written would grow out of the
 * pane. At the very top a reader sees what comes in above, unless the text begins further up. Tells whether the pane had to be moved.
 */
export function keepPlace(content: Element | null, isBegunAbove = false): () => boolean {
  const pane = content?.closest<HTMLElement>(`#${elementIds.preview}`);
  if (!content || !pane || (pane.scrollTop <= 0 && !isBegunAbove)) return () => false;
  const block = firstBelow(content, pane.getBoundingClientRect().top);
  if (!block) return () => false;
  const above = block.previousElementSibling;
  // The upper edge of the block, or what it lay against should the block itself be replaced.
  const edge = () =>
    block.isConnected || !above?.isConnected ? block.getBoundingClientRect().top : above.getBoundingClientRect().bottom + gap;
  const gap = above ? block.getBoundingClientRect().top - above.getBoundingClientRect().bottom : 0;
  const before = edge();
  pane.style.overflowAnchor = 'none';
  return () => {
    const moved = block.isConnected || above?.isConnected ? edge() - before : 0;
    const isMoved = Math.abs(moved) >= 1;
    if (isMoved) pane.scrollTop += moved;
    // The browser takes over again when it has drawn this.
    cancelAnimationFrame(release);
    release = requestAnimationFrame(() => {
      release = requestAnimationFrame(() => {
        pane.style.overflowAnchor = '';
      });
    });
    return isMoved;
  };
}
