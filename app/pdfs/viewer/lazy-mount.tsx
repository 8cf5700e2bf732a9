import { type ReactNode, useEffect, useRef, useState } from 'react';

const WINDOWS_AWAY = 5;

/** Draws its content once it comes within some window heights of what is in sight, and keeps it then. */
export function LazyMount({ root, children }: { root: Element | null; children: ReactNode }) {
  const place = useRef<HTMLDivElement>(null);
  const [isNear, setIsNear] = useState(false);
  useEffect(() => {
    if (!place.current || isNear) return;
    const see = (entries: IntersectionObserverEntry[]) => entries.some(({ isIntersecting }) => isIntersecting) && setIsNear(true);
    const observer = new IntersectionObserver(see, { root, rootMargin: `${WINDOWS_AWAY * 100}% 0px` });
    observer.observe(place.current);
    return () => observer.disconnect();
  }, [root, isNear]);
  return (
    <div ref={place} style={{ height: '100%' }}>
      {isNear && children}
    </div>
  );
}
