import type { KivoRecord } from '../../core/files/records';
import styles from './edit-kivo.module.css';

/** The picture that a kivo was made from, as a link to it. A typed kivo has only the one that was made of its text. */
export function KivoOriginalImage({ kivo: { status, original_local: local, images } }: { kivo: KivoRecord }) {
  const { original, rendered } = images ?? {};
  const url = status === 'pending' ? local?.fullsize?.url : original?.thumbnail?.url || rendered?.thumbnail?.url;
  if (!url) return null;
  const sizes = [original?.thumbnail, rendered?.thumbnail, local?.thumbnail, local?.fullsize];
  const width = sizes.find((size) => size?.width)?.width;
  const height = sizes.find((size) => size?.height)?.height;
  return (
    <a href={url} target="_blank" rel="noreferrer" className={styles.original}>
      <img
        src={url}
        // biome-ignore lint/a11y/noRedundantAlt: it says which of the two pictures opens.
        alt="Original kivo image"
        className="kivo-original-image"
        draggable={false}
        style={{ aspectRatio: width && height ? `${width} / ${height}` : 'auto' }}
      />
    </a>
  );
}
