/** One `class` attribute of the names that hold: `classNames(styles.row, open && styles.open)`. */
export const classNames = (...names: (string | false | null | undefined)[]) => names.filter(Boolean).join(' ') || undefined;
