import { fieldsOf, pairIn } from '../http/fields';
import type { Delimiters } from '../recognition/requests';

/** How the sender writes formulas, out of the options that come with each capture. */
export const delimitersIn = (body: unknown): Delimiters => {
  const options = fieldsOf(fieldsOf(body).config);
  return {
    inline: pairIn(options, 'math_inline_delimiters', ['$', '$']),
    display: pairIn(options, 'math_display_delimiters', ['$$\n', '\n$$']),
  };
};
