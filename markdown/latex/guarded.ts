import type { BlockRule } from '../engine/framework';

/** A block rule whose failure costs nothing but its own block: it takes back what it began, and its lines are read as text. */
export const guarded =
  (name: string, rule: BlockRule): BlockRule =>
  (state, startLine, endLine, silent) => {
    const { line, level, parentType } = state;
    const { length } = state.tokens;
    try {
      return rule(state, startLine, endLine, silent);
    } catch (error) {
      console.log(`[ERROR]=>[${name}]=>`, error);
      Object.assign(state, { line, level, parentType });
      state.tokens.length = length;
      return false;
    }
  };
