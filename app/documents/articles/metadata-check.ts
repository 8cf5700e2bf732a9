import { i18n } from 'locales';
import { parseFrontMatter } from 'markdown/front-matter';
import { ArticleStatus, ArticleType } from '../../core/enums';
import { customError } from '../../core/errors/errors';
import { metadataText } from '../../editor/worker/metadata-text';
import type { RootStore } from '../../root/root-store';
import { ARTICLE_DEFAULTS, type ArticleFields } from './article-fields';

/** The front matter of an article, as YAML reads it. */
export interface ArticleFrontMatter {
  title?: unknown;
  authors?: unknown;
  description?: unknown;
  preview_image?: unknown;
  article_type?: unknown;
  published?: unknown;
}

const MAX_TITLE_LENGTH = 256;
const MAX_DESCRIPTION_LENGTH = 1000;
const types: readonly unknown[] = Object.values(ArticleType);

export interface MetadataFault {
  key: string;
  values?: Record<string, string>;
}
const unfilled = (field: keyof ArticleFrontMatter): MetadataFault => ({ key: 'field_must_be_filled', values: { field } });

/** What keeps an article from being saved, or from being published when it is to be. */
export function metadataFaults(metadata: ArticleFrontMatter, isToBePublished: boolean, isUnderReview: boolean): MetadataFault[] {
  const isBlank = (field: keyof ArticleFrontMatter) => !metadataText(metadata[field]).trim();
  const faults: (MetadataFault | false)[] = [
    isBlank('title') && unfilled('title'),
    metadataText(metadata.title).length > MAX_TITLE_LENGTH && { key: 'max_title_length_256_warning' },
    isBlank('article_type') ? unfilled('article_type') : !types.includes(metadata.article_type) && { key: 'incorrect_article_type_error' },
  ];
  if (isToBePublished) {
    faults.push(
      isUnderReview && { key: 'article_under_review' },
      ...(['authors', 'description', 'preview_image'] as const).map((field) => isBlank(field) && unfilled(field)),
      metadata.description === ARTICLE_DEFAULTS.description && { key: 'replace_template_yaml_message', values: { fields: 'description' } },
    );
  }
  faults.push(metadataText(metadata.description).length > MAX_DESCRIPTION_LENGTH && { key: 'max_description_length_1000_warning' });
  return faults.filter((fault) => fault !== false);
}

function tellFaults({ errors }: RootStore, faults: MetadataFault[]): void {
  for (const { key, values } of faults) errors.pushToNotificationData(new customError(i18n.t(key, values), 'article-save'));
}

/** True when the metadata may be saved, or published when that is the target. Tells the user what is wrong. */
export function isCorrectMetaData(root: RootStore, metadata: ArticleFrontMatter | undefined, target?: ArticleStatus): boolean {
  const { errors, uiStore } = root;
  errors.clearNotificationData();
  errors.setNotificationOptions();
  const incomplete = { key: 'yaml_fields_must_be_filled' };
  if (!metadata) {
    tellFaults(root, [incomplete, { key: 'incorrect_yaml_fields' }]);
    return false;
  }
  const isToBePublished = target ? target === ArticleStatus.published : metadata.published === true;
  const faults = metadataFaults(metadata, isToBePublished, uiStore.currentFile?.articleStatus === ArticleStatus.pending_review);
  if (faults.length) tellFaults(root, [incomplete, ...faults]);
  return !faults.length;
}

const frontMatterOf = (text: string) => {
  const { metadata, content } = parseFrontMatter(text);
  return { metadata: (metadata || undefined) as ArticleFrontMatter | undefined, content };
};
export const checkCorrectMetadataFromContent = (root: RootStore, text: string, target?: ArticleStatus): boolean =>
  isCorrectMetaData(root, frontMatterOf(text).metadata, target);

/** What is sent of the edited text; nothing when its metadata is wrong. */
export function checkContentBeforeSaveArticle(root: RootStore, text: string, target?: ArticleStatus): ArticleFields | undefined {
  try {
    const { metadata, content } = frontMatterOf(text);
    if (!isCorrectMetaData(root, metadata, target) || !metadata) return;
    return {
      title: metadataText(metadata.title),
      authors: metadataText(metadata.authors),
      description: metadataText(metadata.description),
      image_url: metadataText(metadata.preview_image),
      status: target ?? (metadata.published === true ? ArticleStatus.published : ArticleStatus.draft),
      article_type: metadata.article_type as ArticleFields['article_type'],
      qmd: content,
      html: root.preview.htmlContent,
    };
  } catch (error) {
    root.errors.checkError(error, true, false, 'bottomRight', 0);
  }
}
