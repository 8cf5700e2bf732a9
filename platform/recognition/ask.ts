import { Child } from '../jobs/child';
import type { Answer, Request, Task, Tasks } from './requests';

const LONGEST = 20_000;
const IDLE = 10 * 60_000;

/** The one way to recognition and drawing, which run in a process of their own. */
export class Recognition {
  readonly #child = new Child<Request, Answer>(new URL('./child.ts', import.meta.url), { longest: LONGEST, idle: IDLE });

  ask<Name extends Task>(task: Name, ...input: Parameters<Tasks[Name]>): Promise<ReturnType<Tasks[Name]>> {
    return this.#child.ask({ task, input } as Request) as Promise<ReturnType<Tasks[Name]>>;
  }

  close(): void {
    this.#child.close();
  }
}
