import { EditorView, ViewPlugin } from '@codemirror/view';
import { debounce } from 'lodash-es';

const pauseMs = 500;
const blinking = 'cm-blinkingCursor';

/** The cursor blinks in pauses only: to start its animation anew with each key takes a quarter of the time of that key. */
export const calmCursor = [
  ViewPlugin.define(({ scrollDOM }) => {
    const blink = debounce(() => scrollDOM.classList.add(blinking), pauseMs);
    blink();
    return {
      update({ docChanged, selectionSet }) {
        if (!docChanged && !selectionSet) return;
        scrollDOM.classList.remove(blinking);
        blink();
      },
      destroy: blink.cancel,
    };
  }),
  EditorView.theme({ [`.cm-scroller:not(.${blinking}) > .cm-cursorLayer`]: { animation: 'none !important' } }),
];
