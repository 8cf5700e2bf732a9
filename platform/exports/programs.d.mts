export function isProgram(file: string): boolean;
/** The path of the machine's Chromium or Chrome. */
export function findBrowser(): string | undefined;
/** The path of its XeLaTeX. */
export function findLatex(): string | undefined;
