/**
 * Prints everyday formulas as at school, for `count-usual.ts`: documentation has hardly any. From the root:
 * tsx -C kivo-source platform/recognition/strokes/train/school-formulas.ts > school.txt
 */
import { one, randomFrom } from './hand';

const random = randomFrom(11);
const pick = <T>(list: readonly T[]) => one(list, random);
const between = (from: number, to: number) => from + Math.floor(random() * (to - from + 1));

const small = () => between(1, 12);
const number = () => between(1, pick([20, 20, 20, 20, 100, 100, 9999]));
const decimal = () => (between(0, 2000) / 100).toFixed(pick([1, 1, 2]));
const fraction = () => `\\frac{${small()}}{${small()}}`;
const letter = () => pick([...'xxxxxxxyyytabnz']);
const times = () => pick(['\\cdot', '\\times']);
/** Some write 12,000 for 12000. */
const grouped = (value: number) => (random() < 0.5 ? value.toLocaleString('en') : String(value));

/** Writes 3x^{2}-x+5 for [5, -1, 3]. */
function polynomial(x: string, factors: number[]): string {
  const terms = factors.map((factor, power) => {
    if (factor === 0) return '';
    const size = Math.abs(factor) === 1 && power > 0 ? '' : Math.abs(factor);
    return `${factor < 0 ? '-' : '+'}${size}${['', x][power] ?? `${x}^{${power}}`}`;
  });
  return terms.reverse().join('').replace(/^\+/, '');
}
const ofDegree = (degree: number, x = 'x') =>
  polynomial(x, [...Array.from({ length: degree }, () => between(-9, 9)), pick([1, 1, between(2, 9)])]);

const chemistry = String.raw`
H_{2}O  CO_{2}  O_{2}  CH_{4}  NH_{3}  HCl  NaCl  NaOH  CaO  MgO  CaCO_{3}  Fe_{2}O_{3}  H_{2}SO_{4}  H_{2}CO_{3}
C_{3}H_{8}  C_{2}H_{5}OH  C_{6}H_{12}O_{6}  CO_{3}^{2-}  SO_{4}^{2-}  NH_{4}^{+}  H^{+}+OH^{-}\to H_{2}O
2H_{2}+O_{2}\to 2H_{2}O  N_{2}+3H_{2}\to 2NH_{3}  CH_{4}+2O_{2}\to CO_{2}+2H_{2}O
`
  .trim()
  .split(/\s{2,}|\n/);

/** Each kind of formula chooses its own numbers. */
const kinds: (() => string)[] = [
  (a = number(), b = number()) => `${grouped(a)}+${grouped(b)}=${grouped(a + b)}`,
  (a = number(), b = number()) => `${a + b}-${a}=${b}`,
  (a = small(), b = number()) => `${a}${times()}${b}=${grouped(a * b)}`,
  (a = small(), b = small()) => `${a * b}${pick(['\\div', '\\div', '/'])}${a}=${b}`,
  (a = small(), b = small(), c = small()) => `${a}+${b}+${c}=${a + b + c}`,
  (a = small(), b = small(), c = small()) => `${a}${times()}(${b}+${c})=${a * (b + c)}`,
  (c = between(2, 12), a = between(1, c), b = between(1, c)) => `\\frac{${a}}{${c}}+\\frac{${b}}{${c}}=\\frac{${a + b}}{${c}}`,
  () => `${fraction()}${pick(['+', '-', times()])}${fraction()}`,
  (a = between(2, 15)) => `${a}^{2}=${a * a}`,
  (a = between(2, 15)) => `\\sqrt{${a * a}}=${a}`,
  (a = between(2, 12), b = between(-30, 30), x = letter()) => `${polynomial(x, [b, a])}=${a * small() + b}`,
  (x = letter()) => `${x}${pick(['+', '-'])}${between(1, 30)}=${between(1, 50)}`,
  () => `${letter()}=${pick([() => between(-20, 100), decimal, fraction])()}`,
  () => `${letter()}${pick(['<', '>', '\\leq', '\\geq'])}${between(-9, 20)}`,
  () => `${ofDegree(2, letter())}=0`,
  () => `y=${ofDegree(pick([1, 1, 2]))}`,
  () => `f(x)=${ofDegree(pick([1, 2, 2, 3]))}`,
  (a = between(1, 9), b = between(1, 9)) => `(x+${a})(x-${b})=${polynomial('x', [-a * b, a - b, 1])}`,
  (a = between(1, 9), x = letter()) => `(${x}+${a})^{2}=${polynomial(x, [a * a, 2 * a, 1])}`,
  (a = 5 * between(1, 20), b = 10 * between(1, 50)) => `${a}\\%\\cdot${b}=${(a * b) / 100}`,
  () => `${decimal()}${pick(['+', '-', '\\cdot'])}${decimal()}`,
  (a = decimal(), b = decimal()) => `${a}+${b}=${Number((Number(a) + Number(b)).toFixed(2))}`,
  () => grouped(between(1000, 99999)),
  () => pick(chemistry),
];

const formulas = new Set(Array.from({ length: 4000 }, (_, i) => kinds[i % kinds.length]()));
console.log([...formulas].join('\n'));
