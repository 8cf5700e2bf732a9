import type { Blob } from './blobs';
import { type Ink, written } from './ink';

/** How thick the strokes are, in points: twice the ink for each point at its edge. Bold letters differ in nothing else from small print. */
export function strokeOf(ink: Ink, blob: Blob): number {
  const { depth, width } = ink;
  let [edge, all] = [0, 0];
  for (const point of blob.points) {
    all += depth[point];
    if (depth[point] < written) continue;
    if (depth[point - 1] < written || depth[point + 1] < written || depth[point - width] < written || depth[point + width] < written)
      edge++;
  }
  return (2 * all) / Math.max(1, edge);
}
