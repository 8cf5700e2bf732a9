/** How many places, from the first on, pass a test. Behind the first one that fails none may pass. */
export function countFirst(places: number, passes: (place: number) => boolean): number {
  let [low, high] = [0, places];
  while (low < high) {
    const middle = (low + high) >> 1;
    if (passes(middle)) low = middle + 1;
    else high = middle;
  }
  return low;
}
