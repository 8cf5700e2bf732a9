export const radFactor = Math.PI / 180;
export const degFactor = 180 / Math.PI;
export const twoPI = 2 * Math.PI;

export const toDeg = (radians: number): number => radians * degFactor;
export const toRad = (degrees: number): number => degrees * radFactor;

/** The direction between all of these; not a number when there are none. */
export function meanAngle(angles: number[]): number {
  const mean = (part: (angle: number) => number) => angles.reduce((sum, angle) => sum + part(angle), 0) / angles.length;
  return Math.atan2(mean(Math.sin), mean(Math.cos));
}

/** From the center of a regular polygon to its corners. */
export const polyCircumradius = (side: number, corners: number): number => side / (2 * Math.sin(Math.PI / corners));

/** From the center of a regular polygon to the middle of its sides. */
export const apothem = (circumradius: number, corners: number): number => circumradius * Math.cos(Math.PI / corners);
export const apothemFromSideLength = (side: number, corners: number): number => apothem(polyCircumradius(side, corners), corners);

/** The angle under which one side of a regular polygon is seen from its center. */
export const centralAngle = (corners: number): number => toRad(360 / corners);

/** 1 when an even number of swaps puts the list in order, -1 when an odd number does. */
export function parityOfPermutation(images: number[]): 1 | -1 {
  const seen = new Set<number>();
  let parity: 1 | -1 = 1;
  for (const start of images.keys()) {
    let length = 0;
    for (let at = start; !seen.has(at); at = images[at]) {
      seen.add(at);
      length++;
    }
    if (length > 0 && length % 2 === 0) parity = parity === 1 ? -1 : 1;
  }
  return parity;
}
