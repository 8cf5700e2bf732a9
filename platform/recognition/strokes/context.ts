import { type Box, middle } from '../../formulas/geometry';
import { alone, contextNetwork } from '../context-network';
import { probabilities } from '../network-layers';
import { unpackedOnce } from '../stored-network';
import type { Weights } from './network';
import { shapes } from './signs';

/** All that a sign may mean in a formula. A bar and a minus look the same, and only what stands around them tells which it is. */
export const meanings = [
  ...new Set([...shapes.flatMap(({ readings }) => readings.map(({ tex }) => tex)), '.', ',', "'", '\\cdot', '\\dots', '\\frac']),
];

/** Strokes that may be one sign, as the first network sees them. */
export interface Seen {
  strokes: number[];
  box: Box;
  chances: Float32Array;
}

/** What strokes are in their formula: how likely is each meaning, the last of which is "no sign", and each kind of row (`starts`). */
export interface Judgement {
  meaning: Float32Array;
  place: Float32Array;
}

type Judge = (signs: Seen[], unit: number) => Judgement[];

/** Returns a function that looks at all signs of a formula together. Each may ask all others what they are and where they lie. */
export const contextFrom = unpackedOnce(({ context }: Weights) => unpack(context));

function unpack(table: Weights['context']): Judge {
  const network = contextNetwork(table);
  return (signs, unit) => {
    const level = signs.reduce((sum, { box }) => sum + middle(box), 0) / signs.length;
    const placed = signs.map(({ strokes, box }) => ({ members: strokes, box }));
    const judged = network(
      signs.map(({ chances }, i) => alone(placed[i], chances, unit, level)),
      placed,
      unit,
    );
    return judged.map(({ meaning, place }) => ({ meaning, place: probabilities(place) }));
  };
}
