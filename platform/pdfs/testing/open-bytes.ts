import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { openPdf } from '../open-pdf';

/** Opens a PDF that a test has made, as it would a file. */
export async function openBytes(pdf: Uint8Array) {
  const folder = mkdtempSync(join(tmpdir(), 'kivo-pdf-'));
  try {
    writeFileSync(join(folder, 'made.pdf'), pdf);
    return await openPdf(join(folder, 'made.pdf'));
  } finally {
    rmSync(folder, { recursive: true });
  }
}
