import { FilePlus2, FileUp, LayoutTemplate } from 'lucide-react';
import { useTranslation } from 'react-i18next';
import { NOTE_TEMPLATES } from '../../core/constants';
import { useStores } from '../../core/use-stores';
import type { MenuItem } from '../../kit';

/** The ways to a new note, for every menu that offers one. The note opens at once: no menu waits over it for the server. */
export function useCreateNoteItems(): MenuItem[] {
  const { uiStore } = useStores();
  const { t } = useTranslation();
  return [
    { text: t('new_blank_note'), icon: FilePlus2, onClick: () => void uiStore.onCreateNewNote(), closeOnClick: true },
    { text: t('upload_note_format_file'), icon: FileUp, onClick: () => void uiStore.onCreateNewNoteFromFile(), closeOnClick: true },
    {
      text: t('templates'),
      icon: LayoutTemplate,
      closeOnClick: true,
      children: NOTE_TEMPLATES.map((template) => ({
        text: template.title,
        onClick: () => void uiStore.onCreateNewNoteFromTemplate(template),
        closeOnClick: true,
      })),
    },
  ];
}
