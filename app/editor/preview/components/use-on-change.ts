import { type DependencyList, type EffectCallback, useEffect } from 'react';

/** Tells a handler that a component was mounted, and each time that one of the values has changed. */
export function useOnChange(handler: EffectCallback, values: DependencyList): void {
  // biome-ignore lint/correctness/useExhaustiveDependencies: the values say when to call; the handler reads what it needs itself.
  useEffect(handler, values);
}
