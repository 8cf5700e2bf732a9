import type { Store } from '../store/store';

/** Sends a message on a channel. */
export type Announce = (channel: string, message: object) => void;
/** Stores all that `work` does, or nothing. What it announces is sent, in order, once it is stored. */
export type Change = <Result>(work: (announce: Announce) => Result) => Result;

export const changes =
  (store: Store, publish: Announce): Change =>
  (work) => {
    const announced: Parameters<Announce>[] = [];
    const result = store.transaction(() => work((...one) => announced.push(one)));
    for (const one of announced) publish(...one);
    return result;
  };
