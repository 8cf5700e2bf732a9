/** The path of the machine's Chromium or Chrome; installs one where that is possible. */
export function chromium(): string | undefined;
