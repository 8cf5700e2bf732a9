import { texOfCharacter } from '../formulas/symbols';

const accents = /[\u0300-\u036f]/g;

/** Nobody types all accents, and some write none. */
const plain = (text: string) => text.normalize('NFD').replace(accents, '').normalize('NFC');

/** Letters with accents, by the letter without. */
const accented = new Map<string, string>();
// Between Cyrillic and the rest of the Latin letters stand scripts whose marks make another letter.
for (const [first, end] of [
  [0xc0, 0x530],
  [0x1e00, 0x2000],
])
  for (let code = first; code < end; code++) {
    const letter = String.fromCharCode(code);
    const without = plain(letter);
    if (without !== letter) accented.set(without, (accented.get(without) ?? '') + letter);
  }

/** Signs that look alike: phones choose others than the keyboards of computers. */
const alike = ["'‘’ʼ′`", '"“”„«»', '-‐‑–—−'];
const lookAlikes = (sign: string) => alike.find((signs) => signs.includes(sign));

/** What formulas write for a sign, such as "alpha". Some have two commands for it. */
const commandOf = (sign: string) =>
  sign > '~' ? /^\\(?:var)?([a-z]+)$/i.exec(texOfCharacter(sign))?.[1].replace(/eq$/, 'eq?') : undefined;

const escaped = (text: string) => text.replace(/[\\^$.*+?()[\]{}|/-]/g, '\\$&');

function patternOf(letter: string): string {
  const signs = lookAlikes(letter);
  if (signs) return `[${escaped(signs)}]`;
  const variants = accented.get(letter);
  const text = variants ? `[${letter}${variants}][\\u0300-\\u036f]*` : escaped(letter);
  const command = commandOf(letter);
  return command ? `(?:${text}|\\\\(?:var)?${command}(?![a-z]))` : text;
}

/**
 * Between two words, also where one is emphasised or a formula. Beside other signs than letters it is only blanks: if a typed sign
 * could be one of these too, a row of them would take for ever.
 */
const blanksBetween = (before: string, after: string) =>
  [before, after].map((neighbour) => (/[\p{L}\p{N}\\]/u.test(neighbour) ? '[*_~`$]{0,3}' : '')).join('\\s+');

/** Finds what a person typed however it is written: in any letter case, with or without accents, and formulas with any blanks. */
export function phrase(query: string): RegExp {
  const pieces = plain(query.trim()).match(/\s*[=+<>-][\s=+<>-]*|\s+|\S/gu) ?? [];
  const patterns = pieces.map((piece, i) => {
    const signs = piece.replace(/\s+/g, '');
    if (!signs) return blanksBetween(pieces[i - 1], pieces[i + 1]);
    if (!/^[=+<>-]/.test(signs)) return patternOf(piece);
    const around = [i > 0 && '', ...Array.from(signs, patternOf), i < pieces.length - 1 && ''];
    return around.filter((pattern) => pattern !== false).join('\\s*');
  });
  return new RegExp(patterns.join(''), 'gi');
}

const isFixed = (letter: string) =>
  !/[=+<>]/.test(letter) && !lookAlikes(letter) && (letter <= '~' || !(accented.has(letter) || commandOf(letter)));

/**
 * The parts of a query that stand in every text that it finds, apart from letter case and the accents of Latin letters. Between two
 * words may be the signs of a formula.
 */
export const fixedParts = (query: string): string[] =>
  Array.from(plain(query), (letter) => (isFixed(letter) ? letter : ' '))
    .join('')
    .match(/\S+/g) ?? [];
