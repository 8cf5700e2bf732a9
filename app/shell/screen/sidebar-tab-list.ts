import { i18n } from 'locales';
import { ENABLE_ARTICLES, ENABLE_HOME, ENABLE_PDFS } from '../../core/constants';

/** The numbers are stored in the browser: they stay as they are. */
export enum SidebarTab {
  NONE = -1,
  NOTES = 0,
  PDFS = 1,
  KIVOS = 2,
  ARTICLES = 3,
  SETTINGS = 4,
  FILES = 5,
  HOME = 6,
}

export interface SidebarTabEntry {
  tab: SidebarTab;
  title: string;
  /** A function, since the language changes while the page runs. */
  toolTipTitle: () => string;
  /** The tab exists in this build. */
  isShow: boolean;
}

const entry = (tab: SidebarTab, title: string, key: string, isShow = true): SidebarTabEntry => ({
  tab,
  title,
  toolTipTitle: () => i18n.t(key),
  isShow,
});

/** In the order in which the tab bar shows them. */
export const sidebarTabList: SidebarTabEntry[] = [
  entry(SidebarTab.HOME, 'Home', 'home', ENABLE_HOME),
  entry(SidebarTab.FILES, 'Files', 'files'),
  entry(SidebarTab.NOTES, 'Notes', 'notes'),
  entry(SidebarTab.PDFS, 'PDFs', 'pdfs', ENABLE_PDFS),
  entry(SidebarTab.KIVOS, 'Kivos', 'kivos'),
  entry(SidebarTab.ARTICLES, 'Articles', 'articles', ENABLE_ARTICLES),
  entry(SidebarTab.SETTINGS, 'Settings', 'settings'),
];
