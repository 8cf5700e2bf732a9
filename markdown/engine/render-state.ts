/** What a render begins with: a whole document, or one block of the document rendered last. */
export type RenderScope = 'document' | 'block';

const resets: ((scope: RenderScope) => void)[] = [];

/**
 * Registers what a module forgets when a render begins. Counters and registries live in the module that owns them;
 * when they are emptied is decided here alone. On 'block' the labels and numbers of the rest of the document must stay.
 */
export const onRenderBegin = (reset: (scope: RenderScope) => void): void => {
  resets.push(reset);
};

export const beginRender = (scope: RenderScope): void => {
  for (const reset of resets) reset(scope);
};
