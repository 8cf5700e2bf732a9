/** A failure that the user must read. It shows as a toast or on the notice of its upload, and isn't reported. */
export class customError extends Error {
  override name = 'customError';
  readonly messageForToast: string;

  /** `id` names the failing area, such as "kivos" or "file-upload". */
  constructor(
    text: string,
    readonly id?: string,
  ) {
    super(text);
    this.messageForToast = text;
  }
}

/** A conversion that the server gave up. Handled like any failure of our own code. */
export class conversionError extends customError {
  override name = 'conversionError';
}
