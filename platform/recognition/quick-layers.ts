import type { Layer } from './network-layers';

/** The function of `multiply.wat`. It takes four numbers at a time, which JavaScript can't: a network is ten times as fast. */
const code =
  'AGFzbQEAAAABCgFgBn9/f39/fwADAgEABQMBAAEHFQIGbWVtb3J5AgAIbXVsdGlwbHkAAAr/AQH8AQIFfwV7IAVBAnQhCANAQQAhBwNAIAIgB2ohCSAJ/QAEACELIAn9AAQQIQwgCf0ABCAhDSAJ/QAEMCEOIAEgB2ohCkEAIQYDQCAAIAZBAnRq/QkCACEPIAsgDyAK/QAEAP3mAf3kASELIAwgDyAK/QAEEP3mAf3kASEMIA0gDyAK/QAEIP3mAf3kASENIA4gDyAK/QAEMP3mAf3kASEOIAogCGohCiAGQQFqIgYgBEkNAAsgCSAL/QsEACAJIAz9CwQQIAkgDf0LBCAgCSAO/QsEMCAHQcAAaiIHIAhJDQALIAAgBEECdGohACACIAhqIQIgA0EBayIDDQALCw==';
const module = new WebAssembly.Module(Uint8Array.from(atob(code), (character) => character.charCodeAt(0)));

interface Multiplier {
  memory: WebAssembly.Memory;
  multiply(x: number, weights: number, y: number, rows: number, inputs: number, outputs: number): void;
}

const page = 65_536;
const inSixteens = (count: number) => Math.ceil(count / 16) * 16;

/** Layers of a network, each as a function from rows of inputs, one behind the other, to rows of outputs. */
export function quickLayers(layers: Layer[]): ((rows: Float32Array) => Float32Array)[] {
  const { memory, multiply } = new WebAssembly.Instance(module).exports as unknown as Multiplier;
  const room = (numbers: number) => {
    const missing = Math.ceil((4 * numbers) / page) - memory.buffer.byteLength / page;
    if (missing > 0) memory.grow(missing);
    return new Float32Array(memory.buffer);
  };
  let end = 0;
  const stored = layers.map(({ bias, weights }) => {
    const start = end;
    const inputs = weights.length / bias.length;
    const wide = inSixteens(bias.length);
    end += inputs * wide;
    const numbers = room(end);
    for (let i = 0; i < inputs; i++) numbers.set(weights.subarray(i * bias.length, (i + 1) * bias.length), start + i * wide);
    return { start, inputs, wide, bias };
  });

  return stored.map(({ start, inputs, wide, bias }) => (rows) => {
    const count = rows.length / inputs;
    const results = end + rows.length;
    const numbers = room(results + count * wide);
    numbers.set(rows, end);
    for (let row = 0; row < count; row++) numbers.set(bias, results + row * wide);
    multiply(4 * end, 4 * start, 4 * results, count, inputs, wide);
    const answer = new Float32Array(count * bias.length);
    for (let row = 0; row < count; row++)
      answer.set(numbers.subarray(results + row * wide, results + row * wide + bias.length), row * bias.length);
    return answer;
  });
}

/** For each point of a picture, or for each second one, a row with what lies in the square around it. A point has its planes side by side. */
export function squaresAround(points: Float32Array, planes: number, size: number, side: number, step: 1 | 2): Float32Array {
  const before = Math.floor((side - step) / 2);
  const outer = size / step;
  const result = new Float32Array(outer * outer * side * side * planes);
  for (let at = 0; at < outer * outer; at++) {
    const top = Math.floor(at / outer) * step - before;
    const left = (at % outer) * step - before;
    const [first, last] = [Math.max(0, left), Math.min(size, left + side)];
    for (let row = Math.max(0, top); row < Math.min(size, top + side); row++) {
      const line = points.subarray((row * size + first) * planes, (row * size + last) * planes);
      result.set(line, ((at * side + row - top) * side + first - left) * planes);
    }
  }
  return result;
}
