import { onRenderBegin } from '../engine/render-state';

/**
 * State that lasts for one render: numbers given so far, what stands for cut-out text, declarations. All of it is made here, so
 * that nothing of one document can reach the next. `fresh` names every field; the same object is filled with them again when
 * a render begins. What a single block needs to know of its document (`keptForBlocks`) outlives the render of such a block.
 */
export function renderState<State extends object>(fresh: () => State, { keptForBlocks = false } = {}): State {
  const state = fresh();
  onRenderBegin((scope) => {
    if (scope === 'document' || !keptForBlocks) Object.assign(state, fresh());
  });
  return state;
}
