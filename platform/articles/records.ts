import type { Store } from '../store/store';
import { type ArticleAuthor, authorsText } from './authors';

interface ArticleRow {
  public_id: string;
  user_id: number;
  title: string;
  article_authors: string;
  description: string;
  image_url: string;
  status: 'draft' | 'published';
  article_type: string;
  created_at: string;
  modified_at: string;
}

/** An article without its text. */
export interface ListedArticle extends Omit<ArticleRow, 'article_authors'> {
  article_authors: ArticleAuthor[];
}
export interface Article extends ListedArticle {
  qmd: string;
}

const columns = 'public_id, user_id, title, article_authors, description, image_url, status, article_type, created_at, modified_at';

const read = <Row extends ArticleRow>(row: Row) => ({ ...row, article_authors: JSON.parse(row.article_authors) as ArticleAuthor[] });

export function articleBy(store: Store, publicId: string): Article | undefined {
  const row = store.get<ArticleRow & { qmd: string }>(`SELECT ${columns}, qmd FROM articles WHERE public_id = :publicId`, { publicId });
  return row && read(row);
}
export const articlesOf = (store: Store, userId: number): ListedArticle[] =>
  store.all<ArticleRow>(`SELECT ${columns} FROM articles WHERE user_id = :userId ORDER BY modified_at DESC`, { userId }).map(read);

/** The words of the title, as the end of the public address. */
const slug = (title: string) =>
  title
    .toLowerCase()
    .split(/[^\p{L}\p{M}\p{N}]+/u)
    .filter(Boolean)
    .join('-');

/** An article as the application lists it. */
export const articleRecord = ({ user_id, ...article }: ListedArticle) => ({
  ...article,
  slug: slug(article.title),
  authors: authorsText(article.article_authors),
});
/** An article as the application edits it. */
export const wholeArticle = ({ qmd, ...article }: Article) => ({ ...articleRecord(article), qmd_content: qmd });
