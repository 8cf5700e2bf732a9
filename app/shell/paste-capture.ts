import { useEffect } from 'react';

/** Takes each paste once, however long the keys stay down. Pastes from a menu all count. */
export function usePasteCapture(onPaste: (event: ClipboardEvent) => void) {
  useEffect(() => {
    let keyIsDown = false;
    let pasted = false;
    const release = () => {
      keyIsDown = false;
      pasted = false;
    };
    const listeners = new AbortController();
    const { signal } = listeners;
    addEventListener('keydown', () => (keyIsDown = true), { signal });
    addEventListener('keyup', release, { signal });
    addEventListener(
      'paste',
      (event) => {
        if (!(keyIsDown && pasted)) onPaste(event);
        pasted = keyIsDown;
      },
      { signal },
    );
    return () => listeners.abort();
  }, [onPaste]);
}
