const special =
  /[\\`$<]|\*(?=\S)|(?<=\S)\*|(?<![\p{L}\d])_|_(?![\p{L}\d])|\^(?=\S)|([~=+])(?=\1)|(?<=([~=+]))\2|(?<=^|[\s\p{P}]):(?=[()])/gu;

/**
 * Signs that mean something in the dialect get a backslash, and only these: people copy this text. Whether one needs it depends on
 * its neighbours, so a part of a text is escaped with the whole around it.
 */
export function escapeText(text: string, from = 0, to = text.length): string {
  let done = '';
  let at = from;
  for (const { 0: sign, index } of text.matchAll(special))
    if (index >= from && index < to) {
      done += text.slice(at, index) + escaped(sign, text.slice(index + 1, index + 7));
      at = index + 1;
    }
  return done + text.slice(at, to);
}

function escaped(sign: string, after: string): string {
  // What looks like a tag would vanish, and an environment is one in spite of a backslash before it.
  if (sign === '<') return /^[a-z/!?]/i.test(after) ? '&lt;' : sign;
  if (sign === '\\' && /^(begin|end)\{/.test(after)) return '&#92;';
  // "(:)" would smile.
  return sign === ':' ? '&#58;' : `\\${sign}`;
}
