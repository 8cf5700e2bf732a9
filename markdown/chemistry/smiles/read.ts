import { Parser } from './parser';
import type { SmilesNode } from './tree';

/** Hands the molecule to the first callback and any failure, of that callback too, to the second. */
export function parse<T, E>(text: string, success?: (tree: SmilesNode) => T, failure?: (error: unknown) => E): T | E | undefined {
  if (!success) return undefined;
  try {
    return success(Parser.parse(text, {}));
  } catch (error) {
    return failure?.(error);
  }
}

/** Removes what no molecule's text holds, such as blanks. */
export const clean = (text: string): string => text.replace(/[^A-Za-z0-9@.+\-?!()[\]{}/\\=#$:*%]/g, '');
