import styles from './format-tag.module.css';

/** The icon of a file format is its name in small letters: `<FormatTag name="DOC" />`. */
export const FormatTag = ({ name }: { name: string }) => (
  <span className={styles.tag} aria-hidden="true">
    {name}
  </span>
);
