import type { RootStore } from '../../root/root-store';
import { beginOpening } from '../open/opening';

/** Opens an article of the list in the editor. */
export async function OpenArticleByPublicId(root: RootStore, publicId: string): Promise<void> {
  const { articles, errors, loaders, uiStore } = root;
  const { currentData } = uiStore;
  loaders.setLoading(true);
  errors.clearError();
  if (articles.isLoadingOpenArticleByEdit) return loaders.setLoading(false);
  loaders.setLoadingEditor(true);
  loaders.setLoadingPreview(true);
  if (!articles.findArticleByPublicId(publicId)) {
    loaders.hideMainLoading();
    return currentData.RedirectDocNotFound();
  }
  articles.openingPublicId = publicId;
  currentData.setIsPreviewNote(false);
  articles.isLoadingOpenArticleByEdit = true;
  try {
    await articles.fetchArticle(publicId);
    if (currentData.currentFile?.id === publicId) currentData.setCurrentDataForArticle(currentData.currentFile);
  } catch (error) {
    errors.checkError(error);
  } finally {
    articles.isLoadingOpenArticleByEdit = false;
    loaders.setLoadingEditor(false);
    loaders.setLoading(false);
  }
}

/** For an edit page's address: the article need not be in the list. */
export async function fetchArticleForEdit({ articles, uiStore }: RootStore, publicId: string): Promise<void> {
  if (!publicId) return;
  const { currentData } = uiStore;
  currentData.setIsEditMode(true);
  articles.articlesListLoading = false;
  await articles.fetchArticle(publicId);
  if (currentData.currentFile?.id === publicId) currentData.setCurrentDataForArticle(currentData.currentFile);
}

/** Loads an article into the editor, unless another document was asked for meanwhile. */
export async function fetchArticle(root: RootStore, publicId: string): Promise<true> {
  const { apiArticles, articles, channels, editorUI, loaders, uiStore } = root;
  const { currentData } = uiStore;
  const isStillWanted = beginOpening(root);
  try {
    const { data } = await apiArticles.getArticle(publicId);
    if (!isStillWanted()) return true;
    const article = articles.getCurrentNoteFromArticle(data.article);
    if (channels.channelNoteUuid) channels.removeNoteChannelData();
    currentData.getCurrentContentFromLocalStorage(article, currentData.setDocumentStateClean);
    articles.openingPublicId = publicId;
    currentData.setCurrentFile(article);
    currentData.setIsEditMode(true);
    editorUI.changeDocumentForEdit(article);
    return true;
  } catch (error) {
    if (!isStillWanted()) return true;
    loaders.hideMainLoading();
    throw error;
  }
}
