import { extractTrailingUuid } from '../../core/util/slugs';

const documentPage = /^\/[^/]+\/(notes|articles)\/([^/]+)(\/edit)?$/;

/** Whether an address shows the same document, where its unsaved text goes on. Its raw page and its history don't. */
export function staysWithDocument(
  file: { id: string; slug: string; isArticle: boolean },
  address: string,
): 'editor' | 'preview' | undefined {
  const [, kind, name = '', editor] = documentPage.exec(address.split(/[?#]/)[0]) ?? [];
  if (!name || (kind === 'articles') !== file.isArticle) return;
  const isSame = extractTrailingUuid(name) === file.id || (file.slug !== '' && decodeURIComponent(name) === file.slug);
  if (!isSame) return;
  if (editor) return 'editor';
  // Articles are read on the publishing service's own site.
  return file.isArticle ? undefined : 'preview';
}
