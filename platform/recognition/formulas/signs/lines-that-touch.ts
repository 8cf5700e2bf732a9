import { around, centre, gapX, gapY, height, middle, width } from '../../../formulas/geometry';
import { axisHeight } from '../../../formulas/piece';
import type { Sign } from '../../../formulas/sign';

/** In small print a minus touches the bar of the fraction behind it, which is otherwise as long as what stands above and below. */
export function partMinus(bar: Sign, signs: readonly Sign[]): Sign[] {
  if (!bar.printed?.rule) return [bar];
  const [{ em }] = bar.readings;
  const column = signs.filter((sign) => sign !== bar && centre(sign) > bar.left && centre(sign) < bar.right && gapY(sign, bar) < 2 * em);
  const [above, below] = [true, false].map((side) => column.filter((sign) => middle(sign) < middle(bar) === side));
  if (!above.length || !below.length) return [bar];
  const start = around(column).left;
  const size = Math.max(...column.map(({ readings }) => readings[0].em));
  if (start - bar.left < 0.45 * size) return [bar];
  const end = start - 0.1 * size;
  const minus: Sign = {
    ...{ left: bar.left, right: end, top: bar.top, bottom: bar.bottom },
    readings: [{ tex: '-', likelihood: 1, em: size, baseline: middle(bar) + axisHeight * size }],
    printed: { rule: false, start: bar.left, end },
  };
  return [minus, { ...bar, left: start, printed: { rule: true, start, end: bar.right } }];
}

/** The line of a root may begin a little behind its stroke. */
export function joinRoots(signs: readonly Sign[]): Sign[] {
  const isLineOf = (root: Sign, line: Sign) => {
    const [{ tex, em }] = root.readings;
    const isBeside = Math.abs(line.left - root.right) < 0.2 * em && Math.abs(line.top - root.top) < 0.15 * em;
    return tex === '\\sqrt' && !!line.printed?.rule && isBeside;
  };
  const lines = signs.flatMap((root) => {
    const line = signs.find((sign) => isLineOf(root, sign));
    return line ? [[root, line] as const] : [];
  });
  const rootOf = new Map(lines);
  const gone = new Set(lines.map(([, line]) => line));
  return signs.flatMap((sign) => {
    const line = rootOf.get(sign);
    return gone.has(sign) ? [] : line ? [{ ...sign, ...around([sign, line]) }] : [sign];
  });
}

/** The two lines of a sign that was taken for one end of a norm. */
function linesOf(norm: Sign): Sign[] {
  const wide = 0.2 * width(norm);
  const line = (left: number): Sign => ({
    ...norm,
    ...{ left, right: left + wide },
    readings: [{ ...norm.readings[0], tex: '|' }],
    printed: { rule: false, start: left - wide, end: left + 2 * wide },
  });
  return [line(norm.left), line(norm.right - wide)];
}

/** The lines of a norm stand closer than those of two brackets, and there is another norm's end. In "|a||b|" there is none. */
export function joinNorms(found: readonly Sign[]): Sign[] {
  const isNorm = ({ readings }: Sign) => readings[0].tex === '\\|';
  const signs = found.filter(isNorm).length % 2 ? found.flatMap((sign) => (isNorm(sign) ? linesOf(sign) : [sign])) : found;
  const twins = new Map<Sign, Sign>();
  for (const sign of signs) {
    const [{ tex, em }] = sign.readings;
    const isTwin = (other: Sign) =>
      other !== sign &&
      other.left < sign.left &&
      other.readings[0].tex === '|' &&
      !twins.has(other) &&
      gapX(other, sign) < 0.24 * em &&
      Math.abs(other.top - sign.top) + Math.abs(other.bottom - sign.bottom) < 0.1 * height(sign);
    const twin = tex === '|' ? signs.find(isTwin) : undefined;
    if (twin) twins.set(twin, sign);
  }
  if (twins.size % 2) return [...signs];
  const gone = new Set(twins.values());
  return signs.flatMap((sign) => {
    const twin = twins.get(sign);
    if (gone.has(sign)) return [];
    return twin ? [{ ...sign, ...around([sign, twin]), readings: [{ ...sign.readings[0], tex: '\\|' }] }] : [sign];
  });
}

const integrals = ['\\int', '\\iint', '\\iiint'];

/** Integrals over planes and rooms are several strokes, closer than those of one integral behind another. */
export function joinIntegrals(signs: readonly Sign[]): Sign[] {
  const result: Sign[] = [];
  for (const sign of signs) {
    const before = result.findLast(({ readings }) => integrals.includes(readings[0].tex));
    const tex = before && integrals[integrals.indexOf(before.readings[0].tex) + 1];
    if (!tex || sign.readings[0].tex !== '\\int' || gapX(before, sign) > 0) result.push(sign);
    else result[result.indexOf(before)] = { ...before, ...around([before, sign]), readings: [{ ...sign.readings[0], tex }] };
  }
  return result;
}
