import { elementIds } from './elements';

/** Marks the preview while its font is there, so that formulas are measured against the right letters. */
export async function watchPreviewFont(): Promise<void> {
  const preview = document.getElementById(elementIds.preview);
  if (!preview) return;
  // The list is empty for a family that no style sheet declares.
  const loaded = await document.fonts.load('16px "IBM Plex Sans"').then(
    () => true,
    () => false,
  );
  preview.classList.toggle('fontLoaded', loaded);
}
