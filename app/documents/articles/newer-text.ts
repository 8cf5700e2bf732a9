import type { ArticleReply } from '../../core/http/articles-api';
import type { RootStore } from '../../root/root-store';
import { DocumentSaveState } from '../open/save-state';
import type { ServerText } from '../open/server-text';

/**
 * The article as another window has saved it since this page's text was loaded. No channel tells of articles, and no older
 * version of them is kept: a save over a text that this page has never shown would destroy it.
 */
export async function newerArticle({ apiArticles, articles }: RootStore, base: ServerText): Promise<ArticleReply['article'] | undefined> {
  const { article } = (await apiArticles.getArticle(base.file.id)).data;
  const { version, content } = articles.getCurrentNoteFromArticle(article);
  return base.isBehind || base.compare({ version, content }) === 'foreign' ? article : undefined;
}

/** The page is looked at again: whoever goes on writing here must have the newest text before him. */
export async function catchUpWithArticle(root: RootStore): Promise<void> {
  const { articles, errors, uiStore } = root;
  const { currentData } = uiStore;
  const base = currentData.serverText;
  if (document.hidden || !base?.file.isArticle || currentData.currentFile !== base.file) return;
  try {
    const newer = await newerArticle(root, base);
    const isUntouched = currentData.serverText === base && currentData.documentSaveState === DocumentSaveState.clean;
    if (newer && isUntouched) articles.getDataFromSaveArticle(newer, true);
  } catch (error) {
    // Nobody has asked for this. The next save finds out.
    errors.errorMessage(error);
  }
}
