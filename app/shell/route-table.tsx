import { Redirect, type Route, Switch } from '../core/router/router';
import { pattern } from '../core/router/routes';
import { KivoPage, NotFoundPage, PdfPage } from './lazy-pages';
import { MainLayout } from './main-layout';
import {
  ArticleRedirect,
  LoginRoute,
  NoteInviteRoute,
  NotePreviewRoute,
  RawNoteRoute,
  RouteEditDocument,
  RouteHome,
  RouteMainPage,
  SignupRoute,
  VersionsRoute,
} from './route-leaves';
import { VersionHistoryPanel } from './versions/version-history-panel';

const exactly = (...paths: string[]) => paths.map((path) => pattern(path));
const under = (path: string) => [pattern(path, true)];

/** The screens that share the sidebar and the lists. They change without the layout round them being made anew. */
const innerRoutes: Route[] = [
  { paths: exactly('/search'), show: () => <Redirect to="/home" /> },
  { paths: exactly('/home'), show: () => <RouteHome /> },
  { paths: exactly('*/index.html'), show: () => <RouteMainPage /> },
  { paths: exactly('/', '/:userName', '/:userName/:docType(articles|notes)'), show: () => <RouteMainPage /> },
  { paths: exactly('/:userName/pdfs/:pdfId/view'), show: () => <PdfPage /> },
  { paths: exactly('/:userName/:docType(kivos)/:kivoId'), show: () => <KivoPage /> },
  {
    paths: exactly('/:userName/:docType(articles|notes)/:noteName(article-x)', '/:userName/:docType(articles|notes)/:noteName/edit'),
    show: () => <RouteEditDocument />,
  },
];

/** The first line that matches is shown, so the order decides: a user can't be called "account". */
export const mainRoutes: Route[] = [
  { paths: exactly('/account'), show: () => <SignupRoute /> },
  { paths: exactly('/login'), show: () => <LoginRoute /> },
  { paths: exactly('/not-found'), show: () => <NotFoundPage /> },
  { paths: exactly('/editor'), show: () => <Redirect to="/" /> },
  { paths: exactly('/note-invite'), show: () => <NoteInviteRoute /> },
  {
    paths: innerRoutes.flatMap(({ paths }) => paths),
    show: () => (
      <MainLayout>
        <Switch routes={innerRoutes} />
      </MainLayout>
    ),
  },
  { paths: exactly('/:userName/notes/:noteName'), show: () => <NotePreviewRoute /> },
  { paths: exactly('/:userName/articles/:noteName'), show: () => <ArticleRedirect /> },
  { paths: under('/:userName/notes/:noteName/raw'), show: () => <RawNoteRoute /> },
  { paths: exactly('/:userName/notes/:noteName/versions'), show: () => <VersionsRoute /> },
  { paths: under('/*'), show: () => <NotFoundPage /> },
];

/** Beside the main view. */
export const sidePanelRoutes: Route[] = [{ paths: under('/:userName/notes/:noteName/versions'), show: () => <VersionHistoryPanel /> }];
