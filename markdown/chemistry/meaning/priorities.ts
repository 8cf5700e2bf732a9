import type { AtomValue } from '../molecule/atom';
import type { MoleculeGraph } from '../molecule/graph';

/** How far apart two branches may still differ. */
const depths = 10;

/** One way through the molecule, away from a stereocentre. */
interface Path {
  atom: number;
  previous: Path | null;
}

interface Branch {
  neighbour: number;
  /** All ways of the depth at hand. */
  paths: Path[];
}

/** How many steps the ranks of one drawing may take: in a dense network of rings there are more ways than time. */
export interface StepBudget {
  left: number;
}

function isOn(path: Path | null, atom: number): boolean {
  for (let step = path; step; step = step.previous) if (step.atom === atom) return true;
  return false;
}

const numberOf = (value: AtomValue) => value.getAtomicNumber() ?? 0;

/** Hydrogens that aren't atoms of the graph. The double bond of an aromatic atom counts as one carbon more. */
function substitutesOf(value: AtomValue): number[] {
  const free = (value.getMaxBonds() ?? 0) - value.bondCount;
  if (free <= 0) return [];
  const numbers = new Array<number>(free).fill(1);
  const hasDoubleBond = value.isPartOfAromaticRing && (value.element === 'C' || !value.bracket);
  if (hasDoubleBond) numbers[0] = 6;
  return numbers.map((number) => 1000 * numberOf(value) + number);
}

/** The atoms at a depth of a branch, each named with the atom before it, highest first. */
function levelOf(branch: Branch, depth: number, graph: MoleculeGraph, budget: StepBudget): number[] {
  const { vertices } = graph;
  const level: number[] = [];
  if (depth > 0) {
    for (const { atom } of branch.paths) level.push(...substitutesOf(vertices[atom].value));
    branch.paths = branch.paths.flatMap((path) =>
      vertices[path.atom].neighbours.filter((id) => !isOn(path, id) && budget.left-- > 0).map((id) => ({ atom: id, previous: path })),
    );
  }
  for (const { atom, previous } of branch.paths) {
    const before = depth > 0 && previous ? numberOf(vertices[previous.atom].value) : 0;
    const order = (previous && graph.getEdge(previous.atom, atom)?.weight) ?? 1;
    for (let i = 0; i < order; i++) level.push(1000 * before + numberOf(vertices[atom].value));
  }
  return level.sort((a, b) => b - a);
}

function compareLevels(a: number[], b: number[]): number {
  for (let i = 0; i < Math.max(a.length, b.length); i++) if (a[i] !== b[i]) return (b[i] ?? 0) - (a[i] ?? 0);
  return 0;
}

/** Neighbours that are still equal, taken apart by what stands at the next depth. */
function split(group: Branch[], depth: number, graph: MoleculeGraph, budget: StepBudget): Branch[][] {
  if (group.length < 2) return [group];
  const levels = group.map((branch) => ({ branch, level: levelOf(branch, depth, graph, budget) }));
  levels.sort((a, b) => compareLevels(a.level, b.level));
  const groups: Branch[][] = [];
  levels.forEach(({ branch, level }, i) => {
    if (i > 0 && compareLevels(levels[i - 1].level, level) === 0) groups[groups.length - 1].push(branch);
    else groups.push([branch]);
  });
  return groups;
}

/** The neighbours of a stereocentre, that of the highest rank first. */
export function rankNeighbours(graph: MoleculeGraph, center: number, budget: StepBudget): number[] {
  const { vertices } = graph;
  const root: Path = { atom: center, previous: null };
  let groups = [vertices[center].neighbours.map((id): Branch => ({ neighbour: id, paths: [{ atom: id, previous: root }] }))];
  for (let depth = 0; depth < depths && groups.some((group) => group.length > 1); depth++)
    groups = groups.flatMap((group) => split(group, depth, graph, budget));

  const isotopeOf = (id: number) => vertices[id].value.bracket?.isotope ?? 0;
  return groups.flatMap((group) => group.map(({ neighbour }) => neighbour).sort((a, b) => isotopeOf(b) - isotopeOf(a) || b - a));
}
