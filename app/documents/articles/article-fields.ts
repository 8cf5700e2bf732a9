import { PARLITH_URL } from '../../core/config';
import { ArticleStatus, ArticleType } from '../../core/enums';
import type { ArticleChanges } from '../../core/http/articles-api';

/** The page that explains the dialect. */
const QMD_DOCS_URL = import.meta.env?.VITE_QMD_DOCS_URL || `${PARLITH_URL}/docs/quenlo-markdown`;

export const ARTICLE_DEFAULTS = {
  description: 'Describe your article in 1-2 sentences.',
  article_type: ArticleType.review,
  image_url: '',
  status: ArticleStatus.draft,
  qmd: `When writing your article, use [Quenlo Markdown](${QMD_DOCS_URL}) (which has extended LaTeX features) or regular Markdown.`,
  html: '',
};

/** What the publishing service is sent of an article. */
export type ArticleFields = Required<
  Pick<ArticleChanges, 'title' | 'authors' | 'description' | 'image_url' | 'status' | 'article_type' | 'qmd' | 'html'>
>;

export function setFieldsFoNewArticle(title: string, userName: string, body?: string): ArticleFields {
  const { description, article_type, image_url, status, qmd, html } = ARTICLE_DEFAULTS;
  return { title: title.trim(), authors: `@${userName}`, description, article_type, image_url, status, qmd: body || qmd, html };
}
