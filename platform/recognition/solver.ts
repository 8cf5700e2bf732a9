import { Child, ChildEnded } from '../jobs/child';
import { Children } from '../jobs/children';
import type { User } from '../jobs/places';

const LONGEST = 5000;
const IDLE = 5 * 60_000;

/** Solves formulas in processes of their own: some would take for ever. */
export class Solver {
  readonly #children = new Children(
    2,
    () => new Child<string, string | undefined>(new URL('./solver-child.ts', import.meta.url), { longest: LONGEST, idle: IDLE }),
  );

  /** The solution as text. Nothing when there is none, or none in time. */
  solve(user: User, latex: string): Promise<string | undefined> {
    return this.#children.ask(latex, { user }).catch((error) => {
      if (error instanceof ChildEnded) return undefined;
      throw error;
    });
  }

  close(): void {
    this.#children.close();
  }
}
