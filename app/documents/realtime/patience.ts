const LONGEST_WAIT_MS = 60_000;

/** The wait after so many failures in a row: 1 s, 2 s, 4 s and so on. What is refused now may be refused for hours. */
export const waitAfter = (failures: number): number => (failures === 0 ? 0 : Math.min(1000 * 2 ** (failures - 1), LONGEST_WAIT_MS));
