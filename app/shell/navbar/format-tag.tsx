import styles from './export-menus.module.css';

/** The icon of a format: its name in small letters. */
export const formatTag = (name: string) => () => <span className={styles.tag}>{name}</span>;
