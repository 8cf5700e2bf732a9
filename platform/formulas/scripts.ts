import { around, centre, mostCommon, width } from './geometry';
import type { Ink, Piece, Read } from './piece';

/** Reads what is left when roots, brackets and fractions are read: signs in a line, with scripts and limits. */
export function lineTex({ pieces }: Ink, read: Read): string {
  if (pieces.length === 0) return '';
  const { size, baseline } = mainLine(pieces);
  const small = (piece: Piece) => piece.size < 0.86 * size;
  const onLine = pieces.filter((piece) => !small(piece) && (piece.tall || Math.abs(piece.baseline - baseline) < 0.35 * size));
  const limits = new Map<Piece, { above: Piece[]; below: Piece[] }>();
  let rest = pieces.filter((piece) => !onLine.includes(piece)).sort((a, b) => a.start - b.start);
  for (const operator of onLine) {
    if (!operator.takesLimits) continue;
    const above = touching(
      operator,
      rest.filter((piece) => piece.bottom < operator.top + 0.15 * size),
    );
    const below = touching(
      operator,
      rest.filter((piece) => piece.top > operator.bottom - 0.15 * size),
    );
    limits.set(operator, { above, below });
    rest = rest.filter((piece) => !above.includes(piece) && !below.includes(piece));
  }

  const order = [...onLine].sort((a, b) => a.start - b.start);
  const scripts = new Map<Piece | undefined, Piece[]>();
  for (const piece of rest) {
    const base = order.findLast((one) => one.start < piece.start + 0.02 * size && one.left < piece.left);
    scripts.set(base, [...(scripts.get(base) ?? []), piece]);
  }
  const scriptTex = (base: Piece | undefined) => {
    const parts = scripts.get(base) ?? [];
    const middleLine = base?.tall ? (base.top + base.bottom) / 2 : baseline - 0.22 * size;
    const isUpper = (piece: Piece) => (piece.tall ? (piece.top + piece.bottom) / 2 : piece.baseline - 0.22 * piece.size) < middleLine;
    return both(
      parts.filter(isUpper),
      parts.filter((piece) => !isUpper(piece)),
    );
  };
  const both = (upper: Piece[], lower: Piece[]) => {
    const down = lower.length > 0 ? `_{${read({ pieces: lower, rules: [] })}}` : '';
    if (upper.length === 0) return down;
    const up = read({ pieces: upper, rules: [] });
    return /^'+$/.test(up.replaceAll(' ', '')) ? up.replaceAll(' ', '') + down : `${down}^{${up}}`;
  };

  let tex = scripts.has(undefined) ? `{}${scriptTex(undefined)}` : '';
  order.forEach((piece, i) => {
    const before = order[i - 1];
    const { above = [], below = [] } = limits.get(piece) ?? {};
    let room = 0;
    if (before) {
      // Limits and scripts take room too.
      const parts = [...(scripts.get(before) ?? []), ...(limits.get(before)?.above ?? []), ...(limits.get(before)?.below ?? [])];
      const end = Math.max(before.end, ...parts.map((one) => one.end));
      room = (Math.min(piece.start, ...[...above, ...below].map((one) => one.start)) - end) / size;
      tex += spaceTex(room);
    }
    tex +=
      (/\\[a-zA-Z]+$/.test(tex) && /^[a-zA-Z]/.test(piece.tex) ? ' ' : '') +
      signTex(piece, room, ((order[i + 1]?.start ?? 0) - piece.end) / size) +
      both(above, below) +
      scriptTex(piece);
  });
  return tex;
}

/** A stroke with room on both sides stands between a set's elements and their condition. */
const signTex = (piece: Piece, before: number, after: number) => (piece.tex === '|' && before > 0.2 && after > 0.2 ? '\\mid' : piece.tex);

const spaceTex = (gap: number) => (gap > 1.8 ? '\\qquad ' : gap > 0.85 ? '\\quad ' : '');

function mainLine(pieces: readonly Piece[]): { size: number; baseline: number } {
  const size = Math.max(...pieces.map((piece) => piece.size));
  const large = pieces.filter((piece) => piece.size > 0.86 * size);
  const level = large.filter((piece) => !piece.tall);
  return {
    size,
    baseline: mostCommon(
      (level.length > 0 ? level : large).map((piece) => ({ value: piece.baseline, weight: width(piece) + 0.1 })),
      0.5,
    ),
  };
}

/** The small signs centred over or under an operator, and those that go on from them on either side. */
function touching(operator: Piece, candidates: Piece[]): Piece[] {
  const found = candidates.filter(
    (piece) => centre(piece) > operator.left - 0.1 * operator.size && centre(piece) < operator.right + 0.1 * operator.size,
  );
  if (found.length === 0) {
    // An even number of signs may leave the middle free.
    const nearby = candidates.filter((piece) => Math.abs(centre(piece) - centre(operator)) < 0.9 * operator.size);
    const box = nearby.length > 1 ? around(nearby) : undefined;
    if (!box || Math.abs(centre(box) - centre(operator)) > 0.25 * operator.size) return [];
    found.push(...nearby);
  }
  for (let grown = true; grown; ) {
    grown = false;
    for (const piece of candidates) {
      if (found.includes(piece)) continue;
      // Signs of a limit touch. Between the limits of two operators there is a thin space.
      if (found.some((one) => apart(one, piece) < 0.13 * operator.size)) {
        found.push(piece);
        grown = true;
      }
    }
  }
  return found;
}

/** The gap between two signs in either order. Slanted letters lean into it, so the smaller of ink and pen counts. */
function apart(a: Piece, b: Piece): number {
  const [first, second] = a.start < b.start ? [a, b] : [b, a];
  return Math.min(second.start - first.end, second.left - first.right);
}
