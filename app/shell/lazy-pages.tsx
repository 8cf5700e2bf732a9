import { type ComponentType, lazy, Suspense } from 'react';

/** A page whose code is fetched when it is first shown. Until it is there, and when it can't be had, its place is empty. */
function lazyPage(load: () => Promise<ComponentType>) {
  const Page = lazy(async () => ({
    default: await load().catch((error): ComponentType => {
      console.error(error);
      return () => null;
    }),
  }));
  return () => (
    <Suspense>
      <Page />
    </Suspense>
  );
}

export const PreviewPage = lazyPage(async () => (await import('./pages/preview-page')).PreviewPage);
export const PdfPage = lazyPage(async () => (await import('./pages/pdf-page')).PdfPage);
export const KivoPage = lazyPage(async () => (await import('./pages/kivo-page')).KivoPage);
export const HistoryPage = lazyPage(async () => (await import('../documents/versions/history-page')).HistoryPage);
export const RawNotePage = lazyPage(async () => (await import('./pages/raw-note-page')).default);
export const NotFoundPage = lazyPage(async () => (await import('./pages/not-found-page')).default);
