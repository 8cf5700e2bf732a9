import { mhchemParser } from 'mhchemparser';

const reaction = /\\(?:ce|pu)\b/;

/** A formula with its reactions and units written in ordinary commands, as the typesetting engine reads them. */
export function plainReactions(latex: string): string {
  let plain = latex;
  try {
    // Each turn takes those out that stand at the surface; a reaction may hold a formula with another one.
    for (let depth = 0; depth < 5 && reaction.test(plain); depth++) plain = mhchemParser.toTex(plain, 'tex');
  } catch {
    // It isn't closed, or no reaction at all.
  }
  return plain;
}
