import { useStores } from '../../core/use-stores';
import { KivoIcon } from '../../kit';
import { RenderedText } from './rendered-text';
import type { KivoItem } from './results';
import styles from './results.module.css';

interface Props {
  item: KivoItem;
  atOnce: boolean;
}

/** A captured image and what was read from it. */
export function KivoResultItem({ item, atOnce }: Props) {
  const { uiStore } = useStores();
  const { original, rendered } = item.images ?? {};
  const image = original?.thumbnail ?? rendered?.thumbnail ?? original?.fullsize ?? rendered?.fullsize;
  const open = () => uiStore.onSearchResultsItemKivoClicked(item.id);
  return (
    <div className={styles.kivo}>
      <button type="button" className={styles.thumbnail} aria-label="Kivo" onClick={open}>
        <KivoIcon />
        {image && (
          <img
            src={image.url}
            alt=""
            loading="lazy"
            style={{ aspectRatio: image.width && image.height ? `${image.width} / ${image.height}` : undefined }}
          />
        )}
      </button>
      <RenderedText text={item.content ?? ''} atOnce={atOnce} onTap={open} />
    </div>
  );
}
