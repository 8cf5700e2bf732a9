import { ArticleStatus } from '../../core/enums';
import type { RootStore } from '../../root/root-store';
import { chooseFiles } from './note-files';

/** Shows the field for its name, among the drafts. */
export async function onCreateNewArticle({ articles, uiStore }: RootStore): Promise<void> {
  if (!(await uiStore.currentData.checkForUnsavedChanges(false))) return;
  articles.changeFilterForArticleStatus(ArticleStatus.draft);
  articles.setCreateMode(true);
}
export async function onSubmitNewArticleInput(root: RootStore, name: string): Promise<void> {
  // First, or leaving the field would send the name once more.
  onHideArticleNameInput(root);
  // On a phone the list gives way to the article, also when its name was typed without a tap before.
  root.uiStore.screen.enableSidebarControl();
  await root.articles.createNewArticle(name);
}
export function onHideArticleNameInput({ articles }: RootStore): void {
  articles.setCreateMode(false);
}

export function onPublishCurrentArticleClicked({ articles, uiStore }: RootStore): Promise<void> {
  // Another document may be open by the time it is published.
  const article = uiStore.currentFile;
  return articles.publishCurrentArticle(() => window.open(article?.articleLinkToParlith, '_blank', 'noopener,noreferrer'));
}
/** Shows the open article as its readers will see it. */
export async function onCheckArticleInParlithClicked(root: RootStore): Promise<void> {
  const { articles, uiStore } = root;
  if (uiStore.currentData.isEditMode && !articles.isCorrectMetadataForCurrentArticle()) return;
  const address = uiStore.currentFile?.articleLinkToParlith;
  if (address && (await uiStore.currentData.checkForUnsavedChanges(false))) uiStore.openUrl(address);
}

export function onUploadImage({ uiStore }: RootStore): void {
  chooseFiles(uiStore.imageUploadInput);
}
export async function onImageUploadInputChanged(
  { articles, uiStore }: RootStore,
  event: { target: EventTarget | null; preventDefault(): void },
): Promise<void> {
  await articles.uploadImage(event);
  uiStore.screen.closeSidebarOnMobile();
}
