import { middle, width } from '../../../formulas/geometry';
import type { Reading, Sign } from '../../../formulas/sign';
import type { Blob } from './blobs';
import type { Candidate } from './candidates';
import type { Judgement } from './judge';
import { nameOf } from './names';
import table from './signs.json';
import { half, type Measures, type Stand, sizeOf } from './stands';

const bar = table.length;
const minus = table.findIndex(({ tex }) => tex === '-');
const points = ['.', '\\cdot', '\\bullet'].map((point) => table.findIndex(({ tex }) => tex === point));
const waves = ['\\sim', '\\tilde'].map((wave) => table.findIndex(({ tex }) => tex === wave));
/** Small print looks bold, and the networks learned from far more bold letters than people write. */
const boldShare = 0.05;
const isBold = table.map(({ tex }) => /^\\(mathbf|boldsymbol)/.test(tex));

/** How likely each sign of the table is, as people write them. */
function chancesOf({ meaning }: Judgement): Float32Array {
  const chances = meaning.subarray(0, table.length).map((chance, i) => chance * (isBold[i] ? boldShare : 1));
  chances[minus] += meaning[bar];
  // That it is a point is sure, whichever.
  const [most, ...others] = [...points].sort((a, b) => chances[b] - chances[a]);
  for (const other of others) {
    chances[most] += 0.9 * chances[other];
    chances[other] *= 0.1;
  }
  return chances;
}

/** The likeliest sign of the table. */
export function likeliest(judgement: Judgement): Measures {
  const chances = chancesOf(judgement);
  return table[chances.indexOf(Math.max(...chances))];
}

export function signOf({ blob }: Candidate, judgement: Judgement, { em, drop }: Stand): Sign {
  const { meaning } = judgement;
  const chances = chancesOf(judgement);
  const all = chances.reduce((sum, chance) => sum + chance, 0);
  const order = [...chances.keys()].sort((a, b) => chances[b] - chances[a]).slice(0, 8);
  const first = table[order[0]];
  const readings = order.flatMap((i): Reading[] => {
    const measures = table[i];
    const likelihood = chances[i] / all;
    if (likelihood < 0.003) return [];
    // The context tells the size of what is most likely. As a C it would be that of a smaller font than as a c.
    const size = (em * sizeOf(blob, measures)) / sizeOf(blob, first);
    return [
      { tex: nameOf(measures, blob, size), likelihood, em: size, baseline: middle(blob) + drop + half(measures) * size - half(first) * em },
    ];
  });
  const { left, top, right, bottom } = blob;
  const isBar = order[0] === minus && meaning[bar] > meaning[minus];
  return {
    ...{ left, top, right, bottom, readings },
    printed: { rule: isBar, start: left - (isBar ? 0 : first.before * em), end: right + (isBar ? 0 : first.after * em) },
  };
}

const aboveWave = new Map([
  ['\\le', '\\lesssim'],
  ['\\ge', '\\gtrsim'],
]);

/** Only the lower of its two pieces tells whether a sign stands on a line or on a wave. */
export function withWave(sign: Sign, pieces: readonly Blob[], lookAt: (blob: Blob) => Float32Array): Sign {
  const [reading, ...others] = sign.readings;
  const tex = aboveWave.get(reading.tex);
  if (!tex || pieces.length !== 2) return sign;
  const looks = lookAt(pieces.reduce((a, b) => (b.top > a.top ? b : a)));
  const isWave = waves.reduce((sum, i) => sum + looks[i], 0) > 0.5;
  // What speaks against a line under the sign spoke for this one.
  return isWave ? { ...sign, readings: [{ ...reading, tex, likelihood: 0.95 }, ...others] } : sign;
}

/** Most fonts join an "f" with the next letter. */
export function lettersOf(sign: Sign): Sign[] {
  const letters = /^\\mathrm\{(f\w+)\}$/.exec(sign.readings[0].tex)?.[1];
  if (!letters) return [sign];
  const wide = width(sign) / letters.length;
  return [...letters].map((letter, i) => {
    const [left, right] = [sign.left + i * wide, sign.left + (i + 1) * wide];
    const readings = [{ ...sign.readings[0], tex: `\\mathrm{${letter}}` }];
    return { ...sign, left, right, readings, printed: { rule: false, start: left, end: right } };
  });
}
