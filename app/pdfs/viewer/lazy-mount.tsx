import { type ReactNode, useEffect, useRef, useState } from 'react';
import { viewContainerId } from './view-elements';

const WINDOWS_AWAY = 5;

/** Draws its content once it comes within some window heights of what is in sight, and keeps it then. */
export function LazyMount({ children }: { children: ReactNode }) {
  const place = useRef<HTMLDivElement>(null);
  const [isNear, setIsNear] = useState(false);
  useEffect(() => {
    if (!place.current || isNear) return;
    const see = (entries: IntersectionObserverEntry[]) => entries.some(({ isIntersecting }) => isIntersecting) && setIsNear(true);
    // Looked up only now: it comes into the page together with its pages.
    const root = document.getElementById(viewContainerId);
    const observer = new IntersectionObserver(see, { root, rootMargin: `${WINDOWS_AWAY * 100}% 0px` });
    observer.observe(place.current);
    return () => observer.disconnect();
  }, [isNear]);
  return (
    <div ref={place} style={{ height: '100%' }}>
      {isNear && children}
    </div>
  );
}
