const hue = (index: number) => (97 * index) % 360;

/** A colour for each author: neighbouring ids get colours far apart. */
export const colorByIndex = (index: number) => `hsl(${hue(index)}, 100%, 50%)`;
export const colorByIndexTranslucent = (index: number) => `hsla(${hue(index)}, 100%, 50%, 50%)`;
