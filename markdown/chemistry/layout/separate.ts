import { toRad } from '../geometry/polygon';
import type { GraphVertex } from '../molecule/vertex';
import type { MoleculeLayout } from './layout';
import type { OverlapScore } from './overlap-score';
import { reflectAtoms, rotateAtoms } from './turns';

/** Atoms nearer to each other than this part of a bond can't be read. */
const legible = 0.5;
/** How many bonds from either atom on are tried. */
const reach = 8;
const bends = [15, -15, 30, -30].map(toRad);

interface Move {
  atoms: number[];
  make: () => void;
  undo: () => void;
}

/** What leads one of two atoms elsewhere: a part is turned over together with a bond on the way between them, or bent a little aside. */
function movesBetween(layout: MoleculeLayout, from: GraphVertex, to: GraphVertex): Move[] {
  const { graph, tree } = layout;
  const { vertices } = graph;
  const path = tree.getPath(from.id, to.id);
  return path.slice(1).flatMap((b, index) => {
    const a = path[index];
    if (Math.min(index, path.length - 2 - index) >= reach || layout.areVerticesInSameRing(a, b)) return [];
    const [here, there] = [tree.getSubtree(a, b), tree.getSubtree(b, a)];
    const [atoms, pivot] = here.length < there.length ? [here, b] : [there, a];
    const turnOver = () => reflectAtoms(vertices, atoms, vertices[a].position, vertices[b].position);
    const bend = (angle: number) => () => rotateAtoms(vertices, atoms, angle, vertices[pivot].position);
    const moves = bends.map((angle) => ({ atoms, make: bend(angle), undo: bend(-angle) }));
    // Turning a double bond over would change which sides its neighbours are on.
    return graph.getEdge(a, b)?.bondType === '=' ? moves : [{ atoms, make: turnOver, undo: turnOver }, ...moves];
  });
}

/** Makes the move that helps most, if one does. */
function separatePair(layout: MoleculeLayout, overlaps: OverlapScore, a: GraphVertex, b: GraphVertex): void {
  const before = overlaps.crowding;
  const moves = movesBetween(layout, a, b).map((move) => {
    overlaps.update(move.atoms, move.make);
    const { crowding } = overlaps;
    overlaps.update(move.atoms, move.undo);
    return { ...move, crowding };
  });
  const [best] = moves.sort((one, other) => one.crowding - other.crowding);
  if (best && best.crowding < before) overlaps.update(best.atoms, best.make);
}

/** Separates atoms that lie on one another still. */
export function separate(layout: MoleculeLayout, overlaps: OverlapScore): void {
  for (let round = 0; round < 3; round++)
    for (const vertex of layout.graph.vertices) {
      const closest = vertex.value.isDrawn && overlaps.closestTo(vertex);
      if (closest && closest.position.distance(vertex.position) < legible * layout.opts.bondLength)
        separatePair(layout, overlaps, vertex, closest);
    }
}
