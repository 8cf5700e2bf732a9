import { i18n } from 'locales';
import { Download, Languages, Pencil, SlidersHorizontal } from 'lucide-react';
import type { ComponentType } from 'react';
import { PdfIcon } from '../../kit';

interface Page {
  /** What the settings store calls it. */
  tab: string;
  title: () => string;
  icon: ComponentType<{ size?: number }>;
}

/** The pages of options, in their order. */
export const settingsPages: Page[] = [
  { tab: 'general', title: () => i18n.t('general_setting'), icon: SlidersHorizontal },
  { tab: 'editor', title: () => i18n.t('editor_settings'), icon: Pencil },
  { tab: 'pdf', title: () => i18n.t('pdf_settings'), icon: PdfIcon },
  { tab: 'export', title: () => i18n.t('export_settings'), icon: Download },
  { tab: 'region', title: () => i18n.t('language_and_region'), icon: Languages },
];
