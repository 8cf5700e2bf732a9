import { normalizeFullWidth } from '../../core/files/page-ranges';
import type { PdfUploadItem } from '../../core/files/pdf-upload-item';
import { equationNumberingFlags, sectionNumberingFlags } from '../../core/settings/numbering';
import type { RootStore } from '../../root/root-store';

/** Formulas stand between the same signs as those of captures. */
function base({ mobileNativeApi }: RootStore, filename: string) {
  const { math_inline_delimiters, math_display_delimiters } = mobileNativeApi.getConfigSettings();
  return { filename, math_inline_delimiters, math_display_delimiters };
}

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
