import styles from './export-menus.module.css';

/** The icon of a format: its name in small letters. The text beside it says the same. */
export const formatTag = (name: string) => () => (
  <span className={styles.tag} aria-hidden="true">
    {name}
  </span>
);
