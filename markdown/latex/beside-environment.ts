import { withoutLayoutCommands } from './text/layout-commands';

/**
 * What is to be read of the text before the opener of an environment, or after its closer. Commands that only set the space
 * or the size of what follows, and a comment, leave nothing.
 */
export function textBeside(text: string): string {
  const rest = withoutLayoutCommands(text).trim();
  return rest.startsWith('%') ? '' : rest;
}

const containerMarker = /^(?:>|(?:[-+*:~]|\d{1,9}[.)])(?:\s|$)|\[\^[^\]\s]+\]:)/;

/** Whether a line begins a quote, an item of a Markdown list, or a definition. What else stands on it belongs inside. */
export const opensContainer = (line: string): boolean => containerMarker.test(line);
