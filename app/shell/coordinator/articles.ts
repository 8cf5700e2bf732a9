import type { RootStore } from '../../root/root-store';
import { chooseFiles } from './note-files';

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
