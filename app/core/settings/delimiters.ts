import { i18n } from 'locales';

type Pair = readonly [open: string, close: string];

/** What can stand around a formula. The user's choices are indexes into this list. */
export const DELIMITER_PAIRS: readonly Pair[] = [
  ['$', '$'],
  ['\\(', '\\)'],
  ['$$', '$$'],
  ['\\[', '\\]'],
  ['\\begin{equation*}', '\\end{equation*}'],
  ['\\begin{align*}', '\\end{align*}'],
  ['\\begin{equation}', '\\end{equation}'],
  ['\\begin{align}', '\\end{align}'],
];
const FIRST_BLOCK = 2;

/** The same for the server, which puts them around a formula as they are: a block stands on lines of its own. */
export const DELIMITER_PAIRS_MULTILINE: readonly Pair[] = DELIMITER_PAIRS.map((pair, index) =>
  index < FIRST_BLOCK ? pair : [`${pair[0]}\n`, `\n${pair[1]}`],
);

const option = (value: number) => {
  const [open, close] = DELIMITER_PAIRS[value];
  return { value, title: open.startsWith('\\begin') ? `${open} ...` : `${open} ... ${close}` };
};

export const DELIMITER_OPTION_GROUPS = [
  { label: () => i18n.t('inline_math_delimiters'), options: [0, 1].map(option) },
  { label: () => i18n.t('block_math_delimiters'), clearing: () => i18n.t('not_numbered'), options: [2, 3, 4, 5].map(option) },
  { label: () => i18n.t('block_math_delimiters'), clearing: () => i18n.t('numbered'), options: [6, 7].map(option) },
];

/** The member of `delimiterIndexes`, and the storage key, of each group. */
export const DELIMITER_GROUP_KEYS = ['inline', 'block', 'numBlock'] as const;
export type DelimiterGroupKey = (typeof DELIMITER_GROUP_KEYS)[number];
