import { observer } from 'mobx-react-lite';
import { useTranslation } from 'react-i18next';
import { IS_MAC } from '../../core/device';
import { useStores } from '../../core/use-stores';
import { Button, Tooltip } from '../../kit';
import { ArticlePublishControl, ArticleTools } from './article-publishing';
import { BackButton } from './back-button';
import { ExportMenuButton } from './export-menus';
import { LayoutSwitch, PaneToggle } from './layout-switch';
import { NavbarDivider, NavbarShell, NavbarTools } from './navbar-shell';
import { NavbarTitle } from './navbar-title';
import { ArticleSaveState } from './save-state';

export const ArticleNavbar = observer(() => {
  const { uiStore, loaders } = useStores();
  const { screen, currentFile } = uiStore;
  return (
    <NavbarShell showLoadingBar={loaders.isLoading}>
      {screen.isSmallScreen && <BackButton label="Articles" onClick={uiStore.onBackToMainViewClicked} />}
      <NavbarTitle title={currentFile ? screen.title : undefined} secondaryText={currentFile && <ArticleSaveState />} />
      {currentFile && (
        <NavbarTools>
          {!screen.isSmallScreen && <LayoutSwitch />}
          {!screen.isSmallScreen && <NavbarDivider />}
          <ArticleTools />
          <ExportMenuButton />
          {screen.isSmallScreen && <PaneToggle />}
          <SaveButton />
          <ArticlePublishControl />
        </NavbarTools>
      )}
    </NavbarShell>
  );
});

/** Articles have no autosave. */
const SaveButton = observer(() => {
  const { currentData } = useStores().uiStore;
  const { t } = useTranslation();
  const isSaving = currentData.documentSaveState === 'saving';
  return (
    <Tooltip title={currentData.documentIsUnsaved && (IS_MAC ? 'CMD + S' : 'CTRL + S')}>
      <Button kind="primary" disabled={!currentData.documentIsUnsaved} busy={isSaving} onClick={() => currentData.saveCurrentDocument()}>
        {t(isSaving ? 'saving' : 'save')}
      </Button>
    </Tooltip>
  );
});
