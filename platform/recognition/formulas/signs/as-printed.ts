import { around, gapX, gapY, height, middle, width } from '../../../formulas/geometry';
import type { Sign } from '../../../formulas/sign';
import { binaries, relations } from '../../../formulas/symbols';

/** The sizes of indices, and of indices within them, as shares of the font size. */
const shares = [1, 0.71, 0.52];
/** What is taller than the signs of its font stands on the height of the minus, wherever its foot is. */
const tall = /^\\?[()[\]{}|]$|^\\(\||langle|rangle|[lr]floor|[lr]ceil|sum|prod|coprod|big[a-z]+|i*int|oint|sqrt)$/;

/** How documents name what stands above letters. */
const accents: Record<string, string> = { '\\hat': 'ˆ', '\\tilde': '˜', '\\bar': '¯', '\\dot': '˙', '\\to': '\\rightarrow' };
/** Only how far it is from the letters below it tells what an arrow means. */
const nameOf = (tex: string, sign: Sign) =>
  tex === '\\overrightarrow' ? (width(sign) < 0.7 * sign.readings[0].em ? '\\vec' : '\\rightarrow') : (accents[tex] ?? tex);

const emOf = ({ readings }: Sign) => readings[0].em;

/** The size of the main font: the one of which most signs have a usual share, and hardly one is larger. */
function mainFont(signs: readonly Sign[]): number {
  const sizes = signs.map(emOf);
  const fitOf = (em: number) =>
    sizes.reduce((sum, size) => {
      const fit = Math.max(...shares.map((share) => Math.exp(-((Math.log(size / em / share) / 0.1) ** 2))));
      return sum + (size > 1.25 * em ? -2 : fit);
    }, 0);
  return sizes.reduce((best, size) => (fitOf(size) > fitOf(best) ? size : best), sizes[0]);
}

const mean = (values: readonly number[]) => values.reduce((sum, value) => sum + value, 0) / values.length;

/** Values that lie closer than `step` to the next become their mean. */
function settled(values: readonly number[], step: number): number[] {
  const order = [...values.keys()].sort((a, b) => values[a] - values[b]);
  const result = [...values];
  for (let start = 0; start < order.length; ) {
    let end = start + 1;
    while (
      end < order.length &&
      values[order[end]] - values[order[end - 1]] < step &&
      values[order[end]] - values[order[start]] < 2.5 * step
    )
      end++;
    const together = order.slice(start, end);
    const value = mean(together.map((i) => values[i]));
    for (const i of together) result[i] = value;
    start = end;
  }
  return result;
}

const isOperator = ({ readings: [{ tex }] }: Sign) => relations.has(tex) || binaries.has(tex) || /^[.,;]$|^\\(ast|cdot)$/.test(tex);

/** The nearest letter on the line of an operator, which has its size: fonts hardly agree how large a minus is. */
function besideOf(operator: Sign, signs: readonly Sign[], em: number): Sign | undefined {
  const baseline = (sign: Sign) => sign.readings[0].baseline;
  const near = signs.filter(
    (sign) => !isOperator(sign) && gapX(sign, operator) < 0.5 * em && Math.abs(baseline(sign) - baseline(operator)) < 0.08 * em,
  );
  return near.sort((a, b) => gapX(a, operator) - gapX(b, operator))[0];
}

/**
 * How far the size of a letter is from those that the formula has, at most, as a logarithm. Letters that touch are taken for one, which is too large or
 * too wide.
 */
export function misfitOf(signs: readonly Sign[]): number {
  const letters = signs.filter(
    (sign) =>
      /^(\\math\w\w\{\w\}|\\[a-zA-Z]{2,}|[a-zA-Z0-9])$/.test(sign.readings[0].tex) && !isOperator(sign) && !tall.test(sign.readings[0].tex),
  );
  if (letters.length < 4) return 0;
  const em = mainFont(letters);
  return Math.max(...letters.map((sign) => Math.min(...shares.map((share) => Math.abs(Math.log(emOf(sign) / em / share))))));
}

/** Signs of a formula have few sizes, and stand on few lines: what a picture tells roughly becomes as exact as in a document. */
export function asPrinted(signs: readonly Sign[]): Sign[] {
  const written = signs.filter(({ printed }) => !printed?.rule);
  if (!written.length) return [...signs];
  const em = mainFont(written);
  const levelOf = (sign: Sign) => {
    const offs = shares.map((share) => Math.abs(Math.log(emOf(sign) / em / share)));
    return offs.indexOf(Math.min(...offs));
  };
  const levels = written.map((sign) => levelOf(isOperator(sign) ? (besideOf(sign, written, em) ?? sign) : sign));
  const exact = new Map<Sign, Sign>();
  for (const [level, share] of shares.entries()) {
    const own = written.filter((_, i) => levels[i] === level);
    const letters = own.filter((sign) => !isOperator(sign));
    const size = own.length ? mean((letters.length ? letters : own).map(emOf)) : share * em;
    const lines = settled(
      own.map(({ readings }) => readings[0].baseline),
      0.06 * size,
    );
    own.forEach((sign, i) => {
      const [reading] = sign.readings;
      const isTall = tall.test(reading.tex) && height(sign) > 1.15 * size;
      exact.set(sign, {
        ...sign,
        readings: [{ tex: nameOf(reading.tex, sign), likelihood: 1, em: size, baseline: lines[i] }],
        axis: isTall ? middle(sign) : undefined,
      });
    });
  }
  return withTwinDots(signs.map((sign) => exact.get(sign) ?? { ...sign, readings: [{ tex: '-', likelihood: 1, em, baseline: sign.top }] }));
}

/** Two dots above a letter are one accent. */
function withTwinDots(signs: readonly Sign[]): Sign[] {
  const isDot = ({ readings }: Sign) => readings[0].tex === accents['\\dot'];
  const result: Sign[] = [];
  for (const sign of signs) {
    const twin = isDot(sign) && result.find((other) => isDot(other) && gapY(other, sign) < 0 && gapX(other, sign) < 0.3 * emOf(sign));
    if (twin) result[result.indexOf(twin)] = { ...twin, ...around([twin, sign]), readings: [{ ...twin.readings[0], tex: '¨' }] };
    else result.push(sign);
  }
  return result;
}

/** What stands above letters, by the signs in a line that look the same. */
const inLine: Record<string, string> = { '\\dot': '.', '\\bar': '-', '\\tilde': '\\sim', '\\cdot': '.' };

/** The same signs as roughly as they were seen: their places decide what a doubtful one is. */
export const asSeen = (signs: readonly Sign[]): Sign[] =>
  signs.map(({ printed: _, ...sign }) => ({
    ...sign,
    readings: sign.readings.map((reading) => ({ ...reading, tex: inLine[reading.tex] ?? reading.tex })),
  }));
