import type { SpellingQuestion } from './spelling-worker';

/** Corrects queries in a thread that starts with the first of them. */
export class Spelling {
  private worker?: Worker;
  private readonly waiting: ((correction: string) => void)[] = [];

  /** `folder` holds the dictionaries. */
  constructor(private readonly folder: () => string) {}

  correct(query: string): Promise<string> {
    if (!this.worker) {
      this.worker = new Worker(new URL('./spelling-worker.ts', import.meta.url), { type: 'module' });
      // It answers in the order of the questions.
      this.worker.onmessage = ({ data }) => this.waiting.shift()?.(data);
    }
    const question: SpellingQuestion = { dictionary: `${this.folder()}/en_US/en_US`, query };
    this.worker.postMessage(question);
    return new Promise((resolve) => this.waiting.push(resolve));
  }
}
