let documents = 0;
/** Tells all memories that a whole document is rendered again. */
export const countDocument = (): void => {
  documents++;
};

interface Entry<T> {
  value: T;
  weight: number;
  usedFor: number;
}

/**
 * Keeps results up to a total weight. What the documents of the last renders use stays: a document that is too large for the
 * memory is kept in part, where dropping the oldest entries would drop each just before it is needed again.
 */
export class BoundedMemory<T> {
  private entries = new Map<string, Entry<T>>();
  private weight = 0;

  constructor(
    private capacity: number,
    private weigh: (value: T) => number,
  ) {}

  get(key: string): T | undefined {
    const entry = this.entries.get(key);
    if (!entry) return undefined;
    entry.usedFor = documents;
    // Set again, so that the order is that of the last use.
    this.entries.delete(key);
    this.entries.set(key, entry);
    return entry.value;
  }

  set(key: string, value: T): void {
    const weight = key.length + this.weigh(value);
    this.drop(key);
    for (const [oldest, { usedFor }] of this.entries) {
      if (this.weight + weight <= this.capacity) break;
      if (usedFor >= documents - 1) return;
      this.drop(oldest);
    }
    if (this.weight + weight > this.capacity) return;
    this.entries.set(key, { value, weight, usedFor: documents });
    this.weight += weight;
  }

  private drop(key: string): void {
    this.weight -= this.entries.get(key)?.weight ?? 0;
    this.entries.delete(key);
  }
}
