import { sleep } from '../util/sleep';

export interface Retry {
  times: number;
  /** Milliseconds before the k-th repetition, counted from 1. */
  wait: (k: number) => number;
  /** Whether this failure is worth another try. */
  when?: (error: unknown) => boolean;
}

/** The client itself never repeats a request. This does, for the few that may be sent again. */
export async function withRetries<T>(send: () => Promise<T>, { times, wait, when = () => true }: Retry): Promise<T> {
  for (let k = 1; ; k++) {
    try {
      return await send();
    } catch (error) {
      if (k > times || !when(error)) throw error;
      await sleep(wait(k));
    }
  }
}
