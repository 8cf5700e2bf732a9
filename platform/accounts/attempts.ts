const FREE_FAILURES = 5;
const LONGEST_WAIT = 15 * 60_000;
const MOST_REMEMBERED = 10_000;

/**
 * Slows down who guesses passwords: after five failures in a row an e-mail address must wait, twice as long after each further one.
 * A guess counts when it begins, so that many at the same time gain nothing.
 */
export class Attempts {
  readonly #failures = new Map<string, { count: number; until: number }>();

  /** Milliseconds to wait before the next guess; 0 counts as a guess begun. */
  begin(email: string, now = Date.now()): number {
    const { count, until } = this.#failures.get(email) ?? { count: 0, until: 0 };
    if (until > now) return until - now;
    const wait = count + 1 < FREE_FAILURES ? 0 : Math.min(LONGEST_WAIT, 1000 * 2 ** (count + 1 - FREE_FAILURES));
    this.#failures.delete(email);
    this.#failures.set(email, { count: count + 1, until: now + wait });
    if (this.#failures.size > MOST_REMEMBERED) this.#failures.delete(this.#failures.keys().next().value as string);
    return 0;
  }

  succeeded(email: string): void {
    this.#failures.delete(email);
  }
}
