import { Columns2, Eye, Pencil } from 'lucide-react';
import { observer } from 'mobx-react-lite';
import { useTranslation } from 'react-i18next';
import { IS_MOBILE } from '../../core/device';
import { DocEditorLayout } from '../../core/main-screen';
import { useStores } from '../../core/use-stores';
import { IconButton } from '../../kit';
import styles from './navbar.module.css';

const layouts = [
  { layout: DocEditorLayout.ONE_PANE_EDITOR, label: 'Layout: Editor mode', tooltip: 'editor_mode', Icon: Pencil },
  { layout: DocEditorLayout.TWO_PANES, label: 'Layout: Editor and Preview', tooltip: 'editor_and_preview', Icon: Columns2 },
  { layout: DocEditorLayout.ONE_PANE_PREVIEW, label: 'Layout: Preview mode', tooltip: 'preview_mode', Icon: Eye },
];

export const LayoutSwitch = observer(() => {
  const { uiStore, editorUI } = useStores();
  const { screen } = uiStore;
  const { t } = useTranslation();
  const choose = (layout: DocEditorLayout, byMouse: boolean) => {
    screen.setDocEditorLayout(layout);
    // The editor comes back without the cursor that it lost when it was hidden.
    if (byMouse && layout !== DocEditorLayout.ONE_PANE_PREVIEW) setTimeout(() => editorUI.focus());
  };
  return (
    <div className={styles.group}>
      {layouts.map(({ layout, label, tooltip, Icon }) => (
        <IconButton
          key={layout}
          icon={<Icon />}
          label={label}
          tooltip={t(tooltip)}
          pressed={screen.docEditorLayout === layout}
          onClick={(event) => choose(layout, event.detail > 0)}
        />
      ))}
    </div>
  );
});

/** Small windows show one pane. Phones have a floating button for this in place of the one here. */
export const PaneToggle = observer(() => {
  const { uiStore } = useStores();
  const { t } = useTranslation();
  if (IS_MOBILE || !uiStore.screen.sidebarTabsClosed) return null;
  return uiStore.currentData.isPreviewNote ? (
    <IconButton icon={<Pencil size={24} />} label={t('editor_mode')} onClick={uiStore.onNoteEditorModeButtonClicked} />
  ) : (
    <IconButton icon={<Eye size={24} />} label={t('preview_mode')} onClick={uiStore.onNotePreviewModeButtonClicked} />
  );
});
