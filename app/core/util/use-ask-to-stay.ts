import { useEffect } from 'react';

/** The browser asks before it leaves the page, while there is something that is nowhere else. */
export function useAskToStay(isUnsaved: boolean): void {
  useEffect(() => {
    if (!isUnsaved) return;
    const askToStay = (event: BeforeUnloadEvent) => event.preventDefault();
    addEventListener('beforeunload', askToStay);
    return () => removeEventListener('beforeunload', askToStay);
  }, [isUnsaved]);
}
