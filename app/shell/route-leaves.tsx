import { observer } from 'mobx-react-lite';
import { useEffect, useState } from 'react';
import { PARLITH_URL } from '../core/config';
import { ENABLE_HOME, NEW_ARTICLE_SLUG } from '../core/constants';
import { DocType } from '../core/enums';
import { MainScreen } from '../core/main-screen';
import { Redirect, useAddress, useRouteParams } from '../core/router/router';
import { useStores } from '../core/use-stores';
import { EditDocumentPage } from './edit-page/edit-document-page';
import { HistoryPage, HomePage, PreviewPage, RawNotePage } from './lazy-pages';

/** Leaves for the account site. */
export function SignupRoute() {
  const { auth } = useStores();
  useEffect(() => void auth.signupAccount(), [auth]);
  return null;
}
export function LoginRoute() {
  const { auth } = useStores();
  useEffect(() => void auth.loginAccount(), [auth]);
  return null;
}

export function NoteInviteRoute() {
  const { uiStore } = useStores();
  const token = new URLSearchParams(useAddress().search).get('token') ?? '';
  useEffect(() => {
    uiStore.onAcceptNoteEditorInvite(token).catch((error) => console.error('Failed to accept note invite', error));
  }, [uiStore, token]);
  return null;
}

export const RouteMainPage = observer(() => <EditDocumentPage isArticle={useStores().uiStore.screen.tabArticlesIsActive} />);

export const RouteHome = () => (ENABLE_HOME ? <HomePage /> : <Redirect to="/" />);

/** Somebody else's document opens in the editor only when it is shared with this user; otherwise it can be read. */
export const RouteEditDocument = observer(() => {
  const { user, notes } = useStores();
  const { userName, docType, noteName = '' } = useRouteParams();
  const isArticle = docType === DocType.articles;
  if (userName !== user.userName) {
    if (!isArticle && !notes.isLoaded) return null;
    const mayEdit = isArticle ? noteName === NEW_ARTICLE_SLUG : (notes.findNoteByUuid(noteName) ?? notes.findNoteBySlug(noteName));
    if (!mayEdit) return <Redirect to={`/${userName}/${docType}/${noteName}`} />;
  }
  return <EditDocumentPage isArticle={isArticle} />;
});

export const NotePreviewRoute = observer(() => {
  const { uiStore } = useStores();
  useEffect(() => uiStore.onRoutePreviewPageDidMount(), [uiStore]);
  return uiStore.currentData.isSavingNote ? null : <PreviewPage />;
});

/** Articles are read on the publishing service's own site. */
export function ArticleRedirect() {
  const { noteName = '' } = useRouteParams();
  useEffect(() => location.assign(`${PARLITH_URL}/article/${encodeURIComponent(noteName)}`), [noteName]);
  return null;
}

export function RawNoteRoute() {
  const { uiStore } = useStores();
  const [busy, setBusy] = useState(true);
  useEffect(() => {
    uiStore.currentData.checkForUnsavedChanges().finally(() => setBusy(false));
  }, [uiStore]);
  return busy ? null : <RawNotePage />;
}

export function VersionsRoute() {
  const { uiStore, loaders, channels } = useStores();
  const { noteName = '' } = useRouteParams();
  useEffect(() => {
    loaders.hideMainLoading();
    uiStore.screen.setMainScreen(MainScreen.HISTORY_NOTE);
    uiStore.screen.setWithSidebar(false);
    return loaders.resetAllLoadings;
  }, [uiStore, loaders]);
  useEffect(() => {
    const { revisionUI } = uiStore;
    const before = revisionUI.noteUUID;
    revisionUI.noteUUID = noteName;
    channels.getChannelData();
    channels.getNoteChannelData(noteName);
    return () => {
      revisionUI.noteUUID = before;
      channels.removeNoteChannelData();
    };
  }, [uiStore, channels, noteName]);
  return <HistoryPage />;
}
