import { around, centre, width } from './geometry';
import type { Piece } from './piece';

const accents: Record<string, string> = {
  ...{
    ˆ: '\\hat',
    '^': '\\hat',
    '̂': '\\hat',
    '˜': '\\tilde',
    '~': '\\tilde',
    '̃': '\\tilde',
    '˙': '\\dot',
    '̇': '\\dot',
    '¨': '\\ddot',
    '̈': '\\ddot',
  },
  ...{
    '¯': '\\bar',
    ˉ: '\\bar',
    '̄': '\\bar',
    '´': '\\acute',
    '`': '\\grave',
    ˇ: '\\check',
    '˘': '\\breve',
    '˚': '\\mathring',
    '⃗': '\\vec',
    '\\vec': '\\vec',
    '→': '\\vec',
  },
  ...{ '\\widehat': '\\widehat', '\\widetilde': '\\widetilde' },
};

/** Accents are signs of their own, printed above the letter that they belong to. */
export function readAccents(pieces: readonly Piece[]): Piece[] {
  let left = [...pieces];
  for (const accent of pieces) {
    const command = accents[accent.tex.replace(/^\\(mathbf|boldsymbol)\{(.*)\}$/, '$2')];
    if (!command) continue;
    const under = left
      .filter(
        (piece) =>
          piece !== accent &&
          !piece.tall &&
          piece.top > accent.top - 0.1 &&
          piece.top < accent.bottom + 0.3 * piece.size &&
          (piece.size > 0.9 * accent.size || command.startsWith('\\wide')),
      )
      .filter(
        (piece) =>
          Math.abs(centre(piece) - centre(accent)) < 0.45 * piece.size &&
          piece.right > accent.left &&
          piece.left < accent.right + 0.2 * piece.size,
      )
      .sort((a, b) => Math.abs(centre(a) - centre(accent)) - Math.abs(centre(b) - centre(accent)));
    const covered = command.startsWith('\\wide')
      ? under.filter((piece) => centre(piece) > accent.left && centre(piece) < accent.right)
      : [];
    const letters = covered.length > 0 ? covered.sort((a, b) => a.left - b.left) : under.slice(0, 1);
    const first = letters[0];
    if (!first) continue;
    const used = new Set([accent, ...letters]);
    left = left.filter((piece) => !used.has(piece));
    const end = Math.max(...letters.map((piece) => piece.end));
    left.push({ ...first, ...around(letters), end, upright: undefined, tex: `${command}{${letters.map((piece) => piece.tex).join(' ')}}` });
  }
  return left;
}

/** Signs that TeX prints as two or three others, in their order. */
const compounds: readonly [parts: string[], whole: string][] = [
  [['\\not', '='], '\\neq'],
  [['=', '\\not'], '\\neq'],
  [['\\not', '\\in'], '\\notin'],
  [['\\in', '/'], '\\notin'],
  [['/', '\\in'], '\\notin'],
  [['\\mapstochar', '\\rightarrow'], '\\mapsto'],
  [['\\mapstochar', '-', '\\rightarrow'], '\\longmapsto'],
  [['\\lhook', '\\rightarrow'], '\\hookrightarrow'],
  [['\\leftarrow', '\\rhook'], '\\hookleftarrow'],
  [['-', '\\rightarrow'], '\\longrightarrow'],
  [['\\leftarrow', '-'], '\\longleftarrow'],
  [['=', '\\Rightarrow'], '\\Longrightarrow'],
  [['\\Leftarrow', '='], '\\Longleftarrow'],
  [['\\Leftarrow', '\\Rightarrow'], '\\Longleftrightarrow'],
  [['\\leftarrow', '\\rightarrow'], '\\longleftrightarrow'],
  [['|', '='], '\\models'],
  [['\\int', '\\int', '\\int'], '\\iiint'],
  [['\\int', '\\int'], '\\iint'],
  [['\\cdot', '\\cdot', '\\cdot'], '\\cdots'],
  [['.', '.', '.'], '\\ldots'],
];

/** Joins the parts of compound signs. They overlap or nearly touch, unlike the same signs side by side. */
export function readCompounds(pieces: readonly Piece[]): Piece[] {
  const order = [...pieces].sort((a, b) => a.start - b.start || a.left - b.left);
  for (let i = 0; i < order.length; i++) {
    for (const [parts, whole] of compounds) {
      const run = order.slice(i, i + parts.length);
      const first = run[0];
      if (run.length < parts.length || run.some((piece, k) => piece.tex !== parts[k] || Math.abs(piece.baseline - first.baseline) > 0.5))
        continue;
      const dots = whole.endsWith('dots');
      const slack = dots ? 0.3 : whole.endsWith('int') ? 0 : -0.02;
      const near = run.every(
        (piece, k) => k === 0 || piece.left - run[k - 1].right < (dots ? slack + 0.2 : slack) * first.size || width(piece) === 0,
      );
      if (!near) continue;
      order.splice(i, parts.length, {
        ...first,
        ...around(run),
        start: first.start,
        end: Math.max(...run.map((piece) => piece.end)),
        tex: whole,
      });
      break;
    }
  }
  return order;
}
