import { around, centre } from '../../formulas/geometry';
import type { PrintedFormula } from '../formulas/read-formula';
import type { Blob } from '../formulas/signs/blobs';
import { between, type Delimiters } from '../requests';
import { escapeText } from './escape';
import type { FormulasInText } from './formulas-in-text';
import { gap, joinPassages, type Passage } from './passage';
import { isDoubtful, isFunctionName, isScrap, partsOf } from './sure-words';
import type { Word, WordLine } from './words';

const spaces = String.raw`(?:\\[,;: ]|\\quad|\s)*`;
const formulaInWords = new RegExp(
  String.raw`^(?:\\text\{([^{}]*)\})?${spaces}(.*?)${spaces}(?:\\text\{([^{}]*)\})?${spaces}([.,;:?]*)$`,
  's',
);

/** Words at its ends and the punctuation after it belong to the sentence. */
function inline(latex: string, delimiters: Delimiters): string {
  // An upright letter behind a blank is a word: "m a number".
  const worded = latex.replace(
    /(\\[ ,])\\mathrm\{(\w)\}$|^\\mathrm\{(\w)\}(?=\\[ ,])/g,
    (_, blank = '', last = '', first = '') => `${blank}\\text{${last}${first}}`,
  );
  const [, before, formula, after, end] = formulaInWords.exec(worded) as RegExpExecArray;
  return [before?.trim(), between(formula, delimiters.inline), after?.trim()].filter(Boolean).join(' ') + end;
}

function plain(words: readonly Word[]): Passage {
  const text = words.map((word) => word.text).join(' ');
  return { text: escapeText(text.replace(/(?<=\b\p{L}) (?=-\p{L})/gu, '')), words, formulas: [], gaps: 0 };
}

/** A word that was hardly known is a word all the same, signs and numbers are not. */
const isUnread = (words: readonly Word[]) =>
  words.some(({ isFraction, text, confidence }) => isFraction || (confidence < 85 && /[{}|\\^~]/.test(text))) ||
  // A root looks like a plus.
  words.some(({ text, confidence }) => confidence < 90 && /^\+\d/.test(text)) ||
  // An exponent or an index that came down to the line.
  (words.some(({ text }) => /[=<>]/.test(text)) && words.some(({ text }) => /\p{L}\d/u.test(text))) ||
  (words.length > 1 && words.some(isFunctionName)) ||
  (isScrap(words) && words.some(({ text }) => /[^\p{L}'’.,;:!?-]/u.test(text)));

/** Punctuation and "-axis" follow a formula without a blank. */
const joined = (before: string, text: string) => (/^([.,;:!?)]|-\p{L})/u.test(text) ? before + text : `${before} ${text}`);

const isUpright = ({ latex }: PrintedFormula) => /\\(text|mathrm)\{/.test(latex);

/** A line of text with the formulas in it. What can't be read as a formula stays as the words that it was taken for, if they are any. */
export function readLine(
  line: WordLine,
  ink: readonly Blob[],
  formulas: FormulasInText,
  delimiters: Delimiters,
  upright?: readonly Word[],
): Passage {
  const parts = partsOf(line, upright ?? []);
  const passages = parts.map(({ words, doubtful }, i): Passage => {
    if (!doubtful) return plain(words);
    const before = parts[i - 1]?.words.at(-1);
    const next = parts[i + 1]?.words[0];
    // The boxes of words may overlap.
    const from = before ? Math.min(before.right, words[0].left) : -Infinity;
    const inkBetween = ink.filter((blob) => centre(blob) > from && centre(blob) < (next?.left ?? Infinity));
    const read = formulas.withinLine(inkBetween, words, next?.text);
    if (read) return { text: inline(read.formula.latex, delimiters) + read.mark, words: [], formulas: [read.formula], gaps: 0 };
    const text = isDoubtful(words) ? formulas.plainIn(inkBetween) : undefined;
    if (text) return plain([{ ...around(words), text, confidence: 100 }]);
    return isUnread(words) ? gap : plain(words);
  });
  // In upright letters "= mgh" is as good as any word, and the reader of words spells it better.
  const found = parts.flatMap(({ words }, i) => (passages[i].formulas.some(isUpright) ? words : []));
  if (!upright && found.length) return readLine(line, ink, formulas, delimiters, found);
  return joinPassages(passages, (texts) => texts.reduce(joined));
}

const wordsInFormula = /\\text\{([^{}]*)\}/;

/** A short sentence that was read as one formula. `undefined` unless its words are whole. */
export function sentenceOf(latex: string, delimiters: Delimiters): string | undefined {
  const parts = latex.split(wordsInFormula).map((part, i) => ({ text: part.trim(), isFormula: i % 2 === 0 }));
  const isClean = ({ text, isFormula }: (typeof parts)[number]) =>
    isFormula ? text.split('{').length === text.split('}').length && !/\\math(rm|bf)|^[_^]/.test(text) : /^[\p{L}' -]{2,}$/u.test(text);
  if (!parts.filter(({ text }) => text).every(isClean)) return undefined;
  const written = parts.filter(({ text }) => text).map(({ text, isFormula }) => (isFormula ? inline(text, delimiters) : escapeText(text)));
  return written.reduce(joined);
}
