import { renderState } from '../render-state';

export type TheoremStyle = 'plain' | 'definition' | 'remark';

/** A declared environment, and where its numbers stand. */
export interface TheoremEnvironment {
  name: string;
  /** The title before the number; may be empty. */
  print: string;
  isNumbered: boolean;
  style: TheoremStyle;
  /** What its numbers begin with: a heading's kind or another environment; "" for none. */
  counterName: string;
  /** The environment whose counter it shares. */
  useCounter: string;
  counter: number;
  lastNumber?: string;
  /** The numbers of the counters that the last number began with, from the outermost in. */
  parents: Path;
}

type Path = ReadonlyMap<string, number>;
/** The counts of the headings so far, as the headings leave them in the environment of a render. */
type Headings = Partial<Record<'section' | 'subsection' | 'subsubsection', number>>;

// A block that is rendered alone stands below the declarations of its document.
const state = renderState(() => ({ environments: new Map<string, TheoremEnvironment>(), proofs: 0 }), { keptForBlocks: true });

type Declaration = Omit<TheoremEnvironment, 'counter' | 'lastNumber' | 'parents'>;

/** Declares an environment. The first declaration of a name stays. */
export function addTheoremEnvironment(declaration: Declaration): void {
  if (!state.environments.has(declaration.name))
    state.environments.set(declaration.name, { ...declaration, counter: 0, parents: new Map() });
}

export const getTheoremEnvironment = (name: string): TheoremEnvironment | undefined => state.environments.get(name);
const getNumbered = (name: string) => {
  const environment = getTheoremEnvironment(name);
  return environment?.isNumbered ? environment : undefined;
};

export const getNextCounterProof = (): number => ++state.proofs;

const textOf = (path: Path) => [...path.values()].join('.');

const headings: (keyof Headings)[] = ['section', 'subsection', 'subsubsection'];

/**
 * The numbers that a counter adds to a path. Declarations may name each other in a ring; a name that is already on the way
 * counts as unknown.
 */
function resolve(name: string, path: Path, counts: Headings, onTheWay: string[]): Path {
  const level = headings.indexOf(name as keyof Headings);
  if (level >= 0) return new Map([...path, ...headings.slice(0, level + 1).map((heading) => [heading, counts[heading] ?? 0] as const)]);
  const environment = onTheWay.includes(name) ? undefined : getNumbered(name);
  if (!environment) return path;
  const { counterName, parents, lastNumber, counter } = environment;
  const above = new Map([...path, ...parents]);
  // Before its first number an environment stands at 0 below whatever it is counted in.
  const outer = lastNumber === undefined && counterName ? resolve(counterName, above, counts, [...onTheWay, name]) : above;
  return new Map([...outer, [name, counter]]);
}

/** Counts on below a path; a new path begins at 1. */
function countBelow(environment: TheoremEnvironment, path: Path): string {
  const isNew = textOf(path) !== textOf(environment.parents);
  environment.counter = isNew ? 1 : environment.counter + 1;
  environment.parents = path;
  environment.lastNumber = [...path.values(), environment.counter].join('.');
  return environment.lastNumber;
}

/** Gives an environment its next number: "" when it has none, else such as 3, 2.1 or 1.2.4. */
export function getTheoremNumber(environment: TheoremEnvironment, counts: Headings): string {
  if (!environment.isNumbered) return '';
  const owner = getNumbered(environment.useCounter);
  if (owner && owner !== environment) {
    const path = resolve(owner.counterName, owner.parents, counts, [owner.name]);
    if (path.size > 0) {
      const lastNumber = countBelow(owner, path);
      Object.assign(environment, { counter: owner.counter, parents: path, lastNumber });
      return lastNumber;
    }
  }
  const { name, counterName, parents } = environment;
  return countBelow(environment, counterName ? resolve(counterName, parents, counts, [name]) : parents);
}

/** Sets the count of an environment, also in the numbers that build on it. False when there is no such counter. */
export function setCounterTheoremEnvironment(name: string, value: number): boolean {
  const environment = getNumbered(name);
  if (!environment) return false;
  environment.counter = value;
  environment.lastNumber = environment.lastNumber?.replace(/[^.]*$/, String(value));
  for (const other of state.environments.values()) if (other.parents.has(name)) other.parents = new Map([...other.parents, [name, value]]);
  return true;
}
