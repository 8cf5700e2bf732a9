import { Child, ChildEnded } from '../jobs/child';

const LONGEST = 5000;

/** Solves formulas in a process of its own: some would take for ever. */
export class Solver {
  readonly #child = new Child<string, string | undefined>(new URL('./solver-child.ts', import.meta.url), { idle: 5 * 60_000 });

  /** The solution as text. Nothing when there is none, or none in time. */
  async solve(latex: string): Promise<string | undefined> {
    // The time to start the process is nobody's fault.
    await this.#child.ask('');
    return this.#child.ask(latex, { longest: LONGEST }).catch((error) => {
      if (error instanceof ChildEnded) return undefined;
      throw error;
    });
  }

  close(): void {
    this.#child.close();
  }
}
