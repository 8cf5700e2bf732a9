import { withoutLayoutCommands } from './text/layout-commands';

/**
 * What is to be read of the text before the opener of an environment, or after its closer. Commands that only set the space
 * or the size of what follows, and a comment, leave nothing.
 */
export function textBeside(text: string): string {
  const rest = withoutLayoutCommands(text).trim();
  return rest.startsWith('%') ? '' : rest;
}
