import { sleep } from './sleep';

/**
 * Runs at most once in `wait` ms. The first call runs at once; those that come too early share one run at the end of
 * the time, which sees things as they are by then.
 */
export function limited<Result>(run: () => Promise<Result>, wait: number): () => Promise<Result> {
  let waiting: Promise<Result> | undefined;
  let free = Number.NEGATIVE_INFINITY;
  const start = () => {
    waiting = undefined;
    free = performance.now() + wait;
    return run();
  };
  return () => {
    const rest = free - performance.now();
    if (!waiting && rest <= 0) return start();
    waiting ??= sleep(rest).then(start);
    return waiting;
  };
}
