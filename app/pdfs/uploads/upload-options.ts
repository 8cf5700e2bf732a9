import { normalizeFullWidth } from '../../core/files/page-ranges';
import type { PdfUploadItem } from '../../core/files/pdf-upload-item';
import { DELIMITER_PAIRS_MULTILINE } from '../../core/settings/delimiters';
import { equationNumberingFlags, sectionNumberingFlags } from '../../core/settings/numbering';
import type { RootStore } from '../../root/root-store';

const base = ({ settings }: RootStore, filename: string) => ({
  filename,
  math_inline_delimiters: DELIMITER_PAIRS_MULTILINE[settings.delimiterIndexes.inline],
  math_display_delimiters: DELIMITER_PAIRS_MULTILINE[settings.delimiterIndexes.block],
});

/** How a chosen PDF is to be converted, as text for the server. */
export function uploadOptions(root: RootStore, { options }: Pick<PdfUploadItem, 'options'>, folderId?: string): string {
  const { fileName, pageRanges, sectionNumbering, equationNumbering } = options;
  return JSON.stringify({
    ...base(root, fileName),
    ...sectionNumberingFlags(sectionNumbering),
    ...equationNumberingFlags(equationNumbering),
    ...(pageRanges && { page_ranges: normalizeFullWidth(pageRanges) }),
    ...(folderId && { folder_id: folderId }),
  });
}

export const handedOverOptions = (root: RootStore, fileName: string, more: object): string =>
  JSON.stringify({ ...base(root, fileName), ...more });
