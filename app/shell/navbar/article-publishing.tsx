import { ExternalLink, ImagePlus } from 'lucide-react';
import { observer } from 'mobx-react-lite';
import { useTranslation } from 'react-i18next';
import { ArticleStatus } from '../../core/enums';
import { useStores } from '../../core/use-stores';
import { Button, IconButton, Tooltip } from '../../kit';

export const ArticleTools = observer(() => {
  const { uiStore } = useStores();
  const { t } = useTranslation();
  return (
    <>
      {!uiStore.screen.isSmallScreen && <IconButton icon={<ImagePlus />} label={t('upload_image')} onClick={uiStore.onUploadImage} />}
      <IconButton icon={<ExternalLink />} label={t('preview_in_parlith')} onClick={uiStore.onCheckArticleInParlithClicked} />
    </>
  );
});

/** A draft can be submitted, a published article taken back; one under review waits. */
export const ArticlePublishControl = observer(() => {
  const { uiStore, articles } = useStores();
  const { t } = useTranslation();
  const status = uiStore.currentFile?.articleStatus;
  if (status === ArticleStatus.published) {
    return (
      <Tooltip title={t('unpublish_article')}>
        <Button onClick={() => articles.unPublishCurrentArticle()}>{t('unpublish')}</Button>
      </Tooltip>
    );
  }
  if (status !== ArticleStatus.draft && status !== ArticleStatus.pending_review) return null;
  const isDraft = status === ArticleStatus.draft;
  return (
    <Tooltip title={isDraft && t('submit_article_to_parlith')}>
      <Button disabled={!isDraft} onClick={uiStore.onPublishCurrentArticleClicked}>
        {t('submit')}
      </Button>
    </Tooltip>
  );
});
