/** The kinds of pieces in which a query is read. The first that matches at a place wins. */
const kinds = {
  wspace: /\s+/,
  identifier: /[A-Za-z_][A-Za-z0-9_]*/,
  oparen: /\(/,
  cparen: /\)/,
  float: /-?\d+\.\d+/,
  int: /-?\d+/,
  obrace: /\{/,
  cbrace: /\}/,
  obracket: /\[/,
  cbracket: /\]/,
  // An escaped quotation mark ends the text only when no other does.
  string: /"(?:\\["\\]|[^"\\]|\\(?!["\\]))*"|"[\s\S]*"/,
  comment: /\/\/.*/,
  other: /[\s\S]/u,
};
const token = new RegExp(
  Object.values(kinds)
    .map(({ source }) => source)
    .join('|'),
  'gu',
);

/** Joined again they give the query back. */
export const queryTokens = (query: string): string[] => query.match(token) ?? [];

const SHORTEST = 5;

/**
 * The query with a better word in place of each that is spelled wrong. LaTeX commands and short words stay as they are, and
 * so do words that would only change their letter case, which no search looks at.
 */
export function correctedQuery(query: string, suggest: (word: string) => string[]): string {
  let before = '';
  return queryTokens(query)
    .map((word) => {
      const isCommand = before === '\\';
      before = word;
      if (isCommand || word.length < SHORTEST) return word;
      const [better] = suggest(word);
      return !better || /\d/.test(better) || better.toLowerCase() === word.toLowerCase() ? word : better;
    })
    .join('');
}
