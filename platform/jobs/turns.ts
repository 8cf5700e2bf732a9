const LONGEST_TURN = 10;

/** Lets others be answered between two steps of a long work, once it has held them up for a while. */
export function turns(): () => Promise<void> | undefined {
  let began = performance.now();
  return () => {
    if (performance.now() - began < LONGEST_TURN) return undefined;
    return new Promise((done) =>
      setImmediate(() => {
        began = performance.now();
        done();
      }),
    );
  };
}
