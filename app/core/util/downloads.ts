export const fetchAsBlob = async (address: string): Promise<Blob> => (await fetch(address)).blob();

/** Saves the content as a file. */
export function downloadBlob(content: BlobPart, type: string, fileName: string): void {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(new Blob([content], { type }));
  link.download = fileName;
  link.click();
  // The browser reads the content after the click.
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
}
