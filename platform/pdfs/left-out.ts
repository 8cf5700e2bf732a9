/** So many pages may take too long. Then the rest of the PDF isn't tried any more. */
const MOST_SLOW = 20;

/** The pages of a PDF that its text goes without, since they ended the process that read them. */
export class LeftOut {
  readonly pages: number[] = [];
  readonly #endedAt = new Set<number>();
  #slow = 0;

  /**
   * Takes note that a process has ended at work on the page `at`. `open` are those that aren't finished. False when there is nothing
   * left that could be the reason.
   */
  endedAt(at: number, { open, tookTooLong }: { open: readonly number[]; tookTooLong: boolean }): boolean {
    // Memory fills up over many pages. A page that ends a fresh process, too, is itself the reason.
    if (!tookTooLong && !this.#endedAt.has(at)) {
      this.#endedAt.add(at);
      return true;
    }
    // If it is left out already, then it is a paragraph that began before it.
    const reason = this.pages.includes(at) ? open.findLast((page) => page < at && !this.pages.includes(page)) : at;
    if (reason === undefined) return false;
    this.pages.push(reason);
    if (tookTooLong && ++this.#slow === MOST_SLOW) this.pages.push(...open);
    return true;
  }
}
