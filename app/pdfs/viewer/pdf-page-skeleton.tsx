import styles from './viewer.module.css';

/** In place of pages that can't be shown. */
export const PdfPageSkeleton = () => (
  <div className={`ar-pdf-page ${styles.skeleton}`} aria-hidden="true">
    <i style={{ width: '66%', height: 24 }} />
    <i />
    <i />
    <i style={{ width: '50%' }} />
    <i style={{ height: 240 }} />
  </div>
);
