const KEPT_MS = 60_000;

/**
 * The server can be done before the page has heard which id an export got. Messages about ids that nobody knows yet are kept for a
 * minute; those of other devices go then.
 */
export class EarlyMessages<Message> {
  readonly #messages = new Map<string, Message>();

  keep(key: string, message: Message): void {
    this.#messages.set(key, message);
    setTimeout(() => this.#messages.get(key) === message && this.#messages.delete(key), KEPT_MS);
  }
  take(key: string): Message | undefined {
    const message = this.#messages.get(key);
    this.#messages.delete(key);
    return message;
  }
}
