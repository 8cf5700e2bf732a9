import { useEffect, useState } from 'react';
import { kitTheme } from './kit-theme';

/** The kit copies colours out of the tokens, so it has to read them again whenever `data-theme` changes. */
export function useKitTheme() {
  const [theme, setTheme] = useState(kitTheme);
  useEffect(() => {
    const changes = new MutationObserver(() => setTheme(kitTheme()));
    changes.observe(document.documentElement, { attributeFilter: ['data-theme'] });
    return () => changes.disconnect();
  }, []);
  return theme;
}
