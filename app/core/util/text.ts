/** The server keeps no text with a NUL character. */
export const replaceNulChars = <T extends string | undefined | null>(text: T) => (text ? text.replaceAll('\0', ' ') : text) as T;

// biome-ignore lint/suspicious/noControlCharactersInRegex: these are what is to go
export const stripControlChars = (text = '') => text.replace(/[\0-\x1F\x7F]/g, '');
