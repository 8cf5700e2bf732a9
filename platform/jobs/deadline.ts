const PARTS = 10;

/**
 * Like `setTimeout`, for the longest time that work may take. Some computers count their sleep, too: so the time passes in parts, of
 * which a sleep costs one.
 */
export function deadline(late: () => void, longest: number): NodeJS.Timeout {
  let passed = 0;
  const timer = setTimeout(() => {
    if (++passed < PARTS) timer.refresh();
    else late();
  }, longest / PARTS);
  return timer;
}
