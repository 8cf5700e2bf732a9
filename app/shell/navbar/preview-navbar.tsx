import { Eye, FileCode, Pencil } from 'lucide-react';
import { observer } from 'mobx-react-lite';
import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { appHistory } from '../../core/router/app-history';
import { useAddress } from '../../core/router/router';
import { useStores } from '../../core/use-stores';
import { IconButton } from '../../kit';
import { NavbarShell, NavbarTools } from './navbar-shell';
import { NavbarTitle } from './navbar-title';

/** The bar of a note that is only read, as rendered text or as it was written. */
export const PreviewNavbar = observer(() => {
  const { uiStore } = useStores();
  const { t } = useTranslation();
  const [, userName = '', , noteName = '', view] = useAddress().pathname.split('/');
  const mayEdit = useMayEdit(userName, noteName);
  const page = `/${userName}/notes/${noteName}`;
  const isRaw = view === 'raw';
  return (
    <NavbarShell>
      <NavbarTitle title={uiStore.screen.title} />
      <NavbarTools>
        {mayEdit && <IconButton icon={<Pencil />} label={t('edit_note')} onClick={() => appHistory.push(`${page}/edit`)} />}
        {!uiStore.isRunningInNativeApp() && (
          <IconButton
            icon={isRaw ? <Eye /> : <FileCode />}
            label={isRaw ? 'Rendered View' : 'Raw View'}
            onClick={() => appHistory.push(isRaw ? page : `${page}/raw`)}
          />
        )}
      </NavbarTools>
    </NavbarShell>
  );
});

/** Only for a note that isn't in the user's own list the server has to be asked. */
function useMayEdit(userName: string, noteName: string) {
  const { user, notes } = useStores();
  const [granted, setGranted] = useState(false);
  const isKnown = userName === user.userName || !!(notes.findNoteByUuid(noteName) ?? notes.findNoteBySlug(noteName));
  useEffect(() => {
    if (isKnown) return;
    notes
      .isUserHaveNoteEditRights(noteName)
      .then(setGranted)
      .catch((error) => console.error('[NavbarPreviewNote]', 'Error from isUserHaveNoteEditRights', error));
  }, [notes, noteName, isKnown]);
  return isKnown || granted;
}
