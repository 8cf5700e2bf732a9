import type { RootStore } from '../../core/root/root-store';
import { chooseFiles } from './note-files';

const openPublished = ({ uiStore }: RootStore) => window.open(uiStore.currentFile?.articleLinkToParlith, '_blank', 'noopener,noreferrer');

export function onPublishCurrentArticleClicked(root: RootStore): Promise<void> {
  return root.articles.publishCurrentArticle(() => openPublished(root));
}
/** Shows the open article as its readers will see it. */
export async function onCheckArticleInParlithClicked(root: RootStore): Promise<void> {
  const { articles, uiStore } = root;
  if (uiStore.currentData.isEditMode && !articles.isCorrectMetadataForCurrentArticle()) return;
  const address = uiStore.currentFile?.articleLinkToParlith;
  if (address && (await uiStore.currentData.checkForUnsavedChanges())) uiStore.openUrl(address);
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
