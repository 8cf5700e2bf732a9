import { ComputeEngine, type Expression, isFunction, isNumber, isSymbol, sym } from '@cortex-js/compute-engine';

let engine = new ComputeEngine();

/** The engine's own names for what everybody writes with a letter, and its groups of digits. */
const plain = (latex: string) =>
  latex
    .replaceAll('\\imaginaryI', 'i')
    .replaceAll('\\exponentialE', 'e')
    .replace(/(\d)\\,(?=\d)/g, '$1');

const digits = 6;

/** Two sources of the same formula. */
const isSame = (a: string, b: string) => a.replace(/[\s{}]/g, '') === b.replace(/[\s{}]/g, '');

/** A value as it is exactly, and about how much that is. */
function equal(left: string, value: Expression): string {
  const exact = plain(value.latex);
  const { re, im } = value.N();
  const rounded = Number(re.toPrecision(digits));
  const isDecimal = isNumber(value) && /^-?\d+\.\d+$/.test(exact);
  if (isDecimal && Math.abs(re - rounded) < 1e-12) return `${left}=${rounded}`;
  const parts = [left];
  if (!isDecimal && !isSame(exact, left)) parts.push(`=${exact}`);
  if (im === 0 && Number.isFinite(re) && (parts.length === 1 || !value.isRational)) parts.push(`\\approx ${rounded}`);
  return parts.join('');
}
const display = (parts: readonly string[]) => `$$\n${parts.join(',\\quad ')}\n$$`;

/** Puts an answer in. Where letters remain there is nothing to compare. */
function holds(equation: Expression, unknown: string, value: Expression): boolean {
  if (!isFunction(equation)) return false;
  const difference = engine
    .box(['Subtract', equation.op1, equation.op2])
    .subs({ [unknown]: value })
    .N();
  return difference.unknowns.length > 0 || !(Math.hypot(difference.re, difference.im) > 1e-6);
}

/** Angles come round again. */
const repeats = (equation: Expression, unknown: string) =>
  new RegExp(`"(Sin|Cos|Tan|Cot|Sec|Csc)".*"${unknown}"`).test(JSON.stringify(equation.json));

/** For x, if there is one, else for the first letter that doesn't stand alone on the left: that one is known. */
function solveEquation(equation: Expression, latex: string): string | undefined {
  const known = isFunction(equation) ? sym(equation.op1) : undefined;
  const unknowns = equation.unknowns.toSorted((a, b) => latex.indexOf(a) - latex.indexOf(b));
  const possible = unknowns.filter((name) => name !== known || unknowns.length === 1);
  for (const unknown of unknowns.includes('x') ? possible.filter((name) => name === 'x') : possible) {
    const found = (equation.solve(unknown) ?? []) as readonly Expression[];
    const values = found.filter((value) => holds(equation, unknown, value)).sort((a, b) => a.N().re - b.N().re || a.N().im - b.N().im);
    if (!values.length) continue;
    const answer = display(values.map((value) => equal(engine.box(unknown).latex, value)));
    return repeats(equation, unknown) ? `For example:\n\n${answer}` : answer;
  }
}

type Solution = Record<string, Expression>;

function solveSystem(equations: Expression): string | undefined {
  const found = equations.solve([...equations.unknowns]) as Solution | readonly Solution[] | null;
  const solutions = found ? [found].flat() : [];
  return solutions
    .map((solution) => display(Object.entries(solution).map(([name, value]) => equal(engine.box(name).latex, value))))
    .join('\n\n');
}

function evaluate(given: Expression, latex: string): string | undefined {
  const value = given.evaluate();
  const forms = value.unknowns.length ? ['Expand', 'Factor'].map((form) => engine.box([form, value]).evaluate()) : [];
  const isNew = (form: Expression) => ![plain(given.latex), latex].some((known) => isSame(plain(form.latex), known));
  // A number's canonical form is its value, so only the source tells whether something was worked out.
  const other = value.unknowns.length ? [value, ...forms].find(isNew) : value;
  if (!other || /^(List|Matrix|Integrate|Error|ComplexInfinity|NaN)$/.test(other.operator) || other.isNaN || other.isInfinity)
    return undefined;
  const answer = equal(latex, other);
  if (answer === latex || (isNumber(given) && /^-?[\d.]+$/.test(latex))) return undefined;
  // An integral without limits stands for all functions of that slope.
  return display([given.operator === 'Integrate' && other.unknowns.length ? `${answer}+C` : answer]);
}

/** The solution of an equation or a system, or the value of an expression, as text. Nothing where there is none. */
export function solve(latex: string): string | undefined {
  const source = latex.trim();
  // What a letter was taken for stays known to an engine: f would be a function in all later equations.
  engine = new ComputeEngine();
  const given = engine.parse(source);
  if (!given.isValid || isSymbol(given)) return undefined;
  if (given.operator === 'Equal') return solveEquation(given, source);
  if (given.operator === 'List') return solveSystem(given) || undefined;
  // Statements that are neither true for some letters nor have a value.
  if (/^(Less|Greater|NotEqual|String|Sequence|Tuple|Nothing|To$)/.test(given.operator)) return undefined;
  return evaluate(given, source);
}
