import { parseFrontMatter } from 'markdown/front-matter';
import { saveArticleChangesText, saveArticleIncorrectYamlText } from '../../core/constants';
import { ArticleStatus } from '../../core/enums';
import type { Failure } from '../../core/errors/failure';
import type { ArticleReply } from '../../core/http/articles-api';
import type { RootStore } from '../../core/root/root-store';
import { replaceNulChars } from '../../core/util/text';
import { metadataText } from '../../editor/worker/metadata-text';
import { removeDraft, typedText } from '../open/drafts';
import { giveUpChanges } from '../open/leaving';
import { DocumentSaveState } from '../open/save-state';
import type { ServerText } from '../open/server-text';
import type { ArticleFields } from './article-fields';
import { withStatus } from './edit-text';
import { type ArticleFrontMatter, metadataFaults, tellFaults } from './metadata-check';

function report({ errors }: RootStore, error: unknown) {
  if ((error as Failure).response) errors.checkErrorApi(error);
  else errors.errorMessage(error);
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

/** True when the open article's text is stored. With a status it is published, or taken back, by the same request. */
export function saveArticle(root: RootStore, status?: ArticleStatus): Promise<boolean> {
  const { currentData } = root.uiStore;
  const article = currentData.fileToSave;
  if (!article?.isArticle) return Promise.resolve(false);
  return currentData.saves.run(article.id, async (afterAnother) => {
    const base = currentData.serverText;
    if (afterAnother && !status && currentData.documentSaveState === DocumentSaveState.clean) return true;
    try {
      return base?.file.id === article.id && (await save(root, base, status));
    } finally {
      currentData.setIsSavingNote(false);
    }
  });
}

async function save(root: RootStore, base: ServerText, status?: ArticleStatus): Promise<boolean> {
  const { apiArticles, articles, errors, preview, uiStore } = root;
  const { currentData } = uiStore;
  const { id } = base.file;
  errors.clearError();
  const text = replaceNulChars(typedText(root, id));
  if (text === undefined) {
    errors.errorMessage(new Error('[ArticlesStore.saveArticle] The editor does not hold the text of the open article.'));
    return false;
  }
  if (!checkCorrectMetadataFromContent(root, text)) return false;
  const wasUnsaved = currentData.documentIsUnsaved;
  currentData.setDocumentStateSaving();
  articles.needCopyImg(text, id);
  try {
    // What is published must be the rendering of this very text.
    await preview.settle(text);
    const fields = checkContentBeforeSaveArticle(root, text);
    if (!fields) throw new Error('[ArticlesStore.saveArticle] The metadata could not be read.');
    if (status === ArticleStatus.published || status === ArticleStatus.draft) fields.status = status;
    const { data } = await apiArticles.patchArticleByPublicId(id, fields);
    articles.getDataFromSaveArticle(data.article, !!status);
    if (currentData.serverText === base) {
      if (currentData.documentSaveState === DocumentSaveState.saving) currentData.setDocumentStateClean();
      currentData.isSaveFailed = false;
      if (currentData.documentSaveState === DocumentSaveState.clean) removeDraft(root, id);
    }
    return true;
  } catch (error) {
    if (currentData.serverText === base) {
      if (currentData.documentSaveState === DocumentSaveState.saving) {
        currentData.documentSaveState = wasUnsaved ? DocumentSaveState.unsaved : DocumentSaveState.clean;
      }
      currentData.isSaveFailed = true;
    }
    report(root, error);
    return false;
  } finally {
    articles.isCopyingImgToCdn = false;
  }
}

/**
 * Takes over the service's answer to a save or a change of status. It may have rewritten the text; with `force` the status
 * has changed. What the user has typed meanwhile stays.
 */
export function getDataFromSaveArticle(root: RootStore, record: ArticleReply['article'], force: boolean): void {
  const { articles, channels, editorUI, uiStore } = root;
  const { currentData } = uiStore;
  const base = currentData.serverText;
  const { public_id: id, title, status } = record;
  const listed = articles.findArticleByPublicId(id);
  if (listed?.articleData) {
    Object.assign(listed.articleData, { modified_at: record.modified_at, status, title });
    listed.displayOrder = 0;
  }
  if (base?.file.id !== id) return;
  const hasNewTitle = !!base.file.title && base.file.title !== title;
  const article = articles.getCurrentNoteFromArticle(record);
  if (channels.channelNoteUuid) channels.removeNoteChannelData();
  const isRewritten = force || !!record.qmd_new_content || !!record.article_authors_changed;
  if (isRewritten && editorUI.loadedDocumentId === id && editorUI.isInitialized) {
    const before = editorUI.getContent();
    const isTyped = currentData.documentIsUnsaved;
    const text = isTyped ? (force ? withStatus(before, status) : before) : articles.setYamlForEdit(record);
    if (text !== before) {
      const cursor = editorUI.getCursorPosition();
      editorUI.skipOnChangeEvent(true);
      editorUI.setNewContent(text);
      editorUI.setCursor(cursor);
      removeDraft(root, id);
    }
  }
  // The same text goes on in the new record.
  base.file = article;
  if (uiStore.currentFile?.id !== id) return;
  currentData.setCurrentFile(article);
  if (hasNewTitle) currentData.setCurrentDataForArticle(article);
}

/** Checks the open article and gives it a status, saving it first when it must be. */
export async function checkArticleBeforeChangeStatus(root: RootStore, status: ArticleStatus, onDone?: () => void): Promise<void> {
  const { articles, uiStore } = root;
  const { currentData, currentFile: article } = uiStore;
  if (!article || !checkCorrectMetadataFromContent(root, typedText(root, article.id) ?? '', status)) return;
  articles.openingPublicId = article.id;
  // A save that waits for another one would be shared, and it knows nothing of the status.
  await currentData.saves.idle(article.id);
  if (!currentData.documentIsUnsaved) return articles.changeArticleStatus(article.id, status, onDone);
  currentData.setIsSavingNote(true);
  if (await articles.saveArticle(status)) onDone?.();
}

export async function changeArticleStatus(root: RootStore, publicId: string, status: ArticleStatus, onDone?: () => void): Promise<void> {
  const { apiArticles, articles, errors } = root;
  try {
    const { data } = await apiArticles.patchArticleStatus(publicId, { status });
    articles.getDataFromSaveArticle(data.article, true);
    onDone?.();
  } catch (error) {
    errors.checkErrorApi(error);
  }
}

// Leaving an article

/** True when the open article may be left. There is no autosave, so everything typed since the last save is at stake. */
export async function checkForUnsavedChanges(root: RootStore): Promise<boolean> {
  const { articles, editorUI, uiStore } = root;
  if (!uiStore.currentData.documentIsUnsaved) return true;
  const isCorrect = !editorUI.isInvalidYamlFields && articles.isCorrectMetadataForCurrentArticle();
  return isCorrect ? articles.confirmToSaveArticle() : articles.confirmToSaveArticleIncorrectYaml();
}

/** The user may stay and mend the metadata, or give up what he has written. */
export async function confirmToSaveArticleIncorrectYaml(root: RootStore): Promise<boolean> {
  if (globalThis.confirm(saveArticleIncorrectYamlText())) return false;
  root.errors.clearNotificationData();
  giveUpChanges(root);
  return true;
}

export async function confirmToSaveArticle(root: RootStore): Promise<boolean> {
  const { articles, uiStore } = root;
  const { currentData } = uiStore;
  if (!globalThis.confirm(saveArticleChangesText())) {
    giveUpChanges(root);
    return true;
  }
  // The user may type on while the text is on its way.
  while (currentData.documentSaveState !== DocumentSaveState.clean) {
    currentData.setIsSavingNote(true);
    if (!(await articles.saveArticle())) return false;
  }
  return true;
}
