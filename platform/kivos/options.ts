import { fieldsOf } from '../http/fields';
import type { Delimiters } from '../recognition/requests';

function pairIn(options: object, name: string, usual: readonly [string, string]): readonly [string, string] {
  const pair = fieldsOf(options)[name];
  return Array.isArray(pair) && pair.length === 2 && pair.every((one) => typeof one === 'string') ? (pair as [string, string]) : usual;
}

/** How the sender writes formulas, out of the options that come with each capture. */
export const delimitersIn = (body: unknown): Delimiters => {
  const options = fieldsOf(fieldsOf(body).config);
  return {
    inline: pairIn(options, 'math_inline_delimiters', ['$', '$']),
    display: pairIn(options, 'math_display_delimiters', ['$$\n', '\n$$']),
  };
};
