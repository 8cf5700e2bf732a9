import { Path2D } from '@napi-rs/canvas';
import { around, type Box, gapX, height, middle, width } from '../../../formulas/geometry';
import type { TypesetFormula } from '../../../formulas/typeset';
import { signsToLearn } from './sign-list';

type Outline = TypesetFormula['paths'][number];

/** A sign of a typeset formula: all its outlines, and what the font says of it. Lengths are in thousandths of the main font's size. */
export interface SetSign extends Box {
  tex: string;
  outlines: Outline[];
  em: number;
  baseline: number;
  /** A drawn line, as the bar of a fraction is. */
  rule: boolean;
}

const styles = ['', '\\scriptstyle ', '\\scriptscriptstyle '];
const isRule = ({ d }: Outline) => /^M[-\d. ]+h/.test(d);

function boxOf({ d, place: [a, b, c, D, e, f], within }: Outline): Box {
  const [left, high, right, low] = new Path2D(d).getBounds();
  const xs = [left * a + e, right * a + e];
  const ys = [high * D + f, low * D + f];
  if (b || c) throw new Error('Slanted outlines are unknown');
  const whole = { left: Math.min(...xs), right: Math.max(...xs), top: Math.min(...ys), bottom: Math.max(...ys) };
  if (!within) return whole;
  const cut = boxOf(within);
  return {
    left: Math.max(whole.left, cut.left),
    right: Math.min(whole.right, cut.right),
    top: Math.max(whole.top, cut.top),
    bottom: Math.min(whole.bottom, cut.bottom),
  };
}

/** Some fonts have signs of several dots, which are as many signs in a picture. */
const severalDots = ['\\ldots', '\\cdots', '\\vdots', '\\ddots', '\\ddot{\\phantom{x}}'];

/** Learns how a font draws each sign, by setting each alone. Returns a function that names the signs of any formula in that font. */
export function outlineNames(set: (formulas: string[]) => (TypesetFormula | undefined)[], unitsPerEm: number) {
  const alone = signsToLearn.flatMap(({ tex, drawnBy }) =>
    drawnBy.flatMap((source) => styles.map((style) => ({ tex, source: style + source }))),
  );
  const drawn = set(alone.map(({ source }) => source));
  const dots = new Set<string>();
  for (const formula of set(severalDots.flatMap((source) => styles.map((style) => style + source))))
    if (formula?.paths.length === 1) dots.add(formula.paths[0].d);
  const single = new Map<string, string>();
  const together = new Map<string, string>();
  const part = new Map<string, string>();
  const pages = alone.flatMap(({ tex }, i) => {
    const outlines = drawn[i]?.paths ?? [];
    return outlines.length ? [{ tex, outlines: outlines.length > 1 ? outlines.filter((outline) => !isRule(outline)) : outlines }] : [];
  });
  for (const { tex, outlines } of pages) {
    const [first, second] = outlines;
    if (second || !first || isRule(first)) continue;
    const names = tex === '\\sqrt' ? part : single;
    if (!names.has(first.d)) names.set(first.d, tex);
  }
  for (const { tex, outlines } of pages) {
    // Where a font doesn't join them, "ff" are two signs.
    if (outlines.length < 2 || /^\\mathrm\{f\w/.test(tex)) continue;
    if (outlines.some(({ d }) => single.has(d))) together.set(outlines.map(({ d }) => d).join(), tex);
    else for (const { d } of outlines) if (!part.has(d)) part.set(d, tex);
  }

  /** `undefined` where one outline has no name. */
  return ({ paths }: TypesetFormula): SetSign[] | undefined => {
    const signs: SetSign[] = [];
    for (let i = 0; i < paths.length; i++) {
      const outline = paths[i];
      const { d, place } = outline;
      const before = signs.at(-1);
      const sign = (tex: string, outlines: Outline[], rule = false): SetSign => ({
        tex,
        outlines,
        ...around(outlines.map(boxOf)),
        em: place[0] * unitsPerEm,
        baseline: place[5],
        rule,
      });
      const count = [4, 3, 2].find(
        (length) =>
          i + length <= paths.length &&
          together.has(
            paths
              .slice(i, i + length)
              .map((one) => one.d)
              .join(),
          ),
      );
      if (count) {
        const outlines = paths.slice(i, i + count);
        signs.push(sign(together.get(outlines.map((one) => one.d).join()) as string, outlines));
        i += count - 1;
        continue;
      }
      if (isRule(outline)) {
        const box = boxOf(outline);
        // A root's sign and its line are one sign in a picture.
        const isOfRoot = before?.tex === '\\sqrt' && Math.abs(before.top - box.top) < 60 && Math.abs(before.right - box.left) < 60;
        if (isOfRoot && before) Object.assign(before, around([before, box]), { outlines: [...before.outlines, outline] });
        else signs.push(sign('-', [outline], true));
        continue;
      }
      if (dots.has(d)) {
        for (const dot of d.match(/M[^M]+/g) ?? []) {
          const one = sign('.', [{ ...outline, d: dot }]);
          const up = (one.baseline - middle(one)) / one.em;
          signs.push({ ...one, tex: up > 0.45 ? '\\dot' : up > 0.15 ? '\\cdot' : '.' });
        }
        continue;
      }
      const tex = single.get(d) ?? part.get(d);
      if (!tex) return undefined;
      const next = sign(tex, [outline]);
      // Tall brackets and wide braces are built of pieces.
      const goesOn =
        !single.has(d) &&
        before?.tex === tex &&
        tex !== '\\sqrt' &&
        (/brace$/.test(tex) ? gapX(before, next) < 40 : gapX(before, next) < 10 && Math.abs(before.top - next.top) > 100);
      if (goesOn && before) Object.assign(before, around([before, next]), { outlines: [...before.outlines, outline] });
      else signs.push(next);
    }
    return signs.filter((sign) => width(sign) > 0 && height(sign) > 0);
  };
}
