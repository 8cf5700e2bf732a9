import { PanelLeftClose, PanelLeftOpen } from 'lucide-react';
import { observer } from 'mobx-react-lite';
import { useTranslation } from 'react-i18next';
import { useStores } from '../../../core/use-stores';
import { classNames, IconButton } from '../../../kit';
import { elementIds } from '../elements';
import styles from './toc.module.css';

/** The table of contents beside the document, or the button that brings it back. */
export const PreviewToc = observer(() => {
  const { preview } = useStores();
  const { t } = useTranslation();
  const { tocHTML, tocOpen } = preview;
  if (!tocHTML) return null;
  if (!tocOpen)
    return (
      <div className={classNames('toc_btn open', styles.open)}>
        <IconButton icon={<PanelLeftOpen />} label={t('open_contents')} tooltipPlacement="right" onClick={() => preview.openToc()} />
      </div>
    );
  return (
    <nav id={elementIds.toc} className={classNames('toc', styles.toc)} aria-label="Contents">
      <div className={classNames('toc_btn', styles.close)}>
        <IconButton icon={<PanelLeftClose />} label={t('close_contents')} onClick={() => preview.closeToc()} />
      </div>
      {/* biome-ignore lint/security/noDangerouslySetInnerHtml: the engine has cleaned this text. */}
      <div id={elementIds.tocContent} dangerouslySetInnerHTML={{ __html: tocHTML }} />
    </nav>
  );
});
