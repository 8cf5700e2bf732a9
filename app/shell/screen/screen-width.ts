import { SMALL_SCREEN_MAX_WIDTH } from '../../core/constants';
import type { ScreenStore } from './screen-store';

export const windowWidth = () => window.innerWidth || document.documentElement.clientWidth || document.body.clientWidth;

export function measureScrollbar() {
  const box = document.createElement('div');
  box.style.cssText = 'position: absolute; top: -9999px; width: 100px; height: 100px; overflow: scroll';
  document.body.append(box);
  const width = box.offsetWidth - box.clientWidth;
  box.remove();
  return width;
}

const isSmall = (width: number) => width <= SMALL_SCREEN_MAX_WIDTH;

/** A small screen shows either the sidebar or the document: crossing its boundary closes the one and restores the other. */
export function enterWidth(screen: ScreenStore, before: number | undefined, after: number) {
  if (before === undefined || isSmall(before) === isSmall(after)) return;
  if (isSmall(after)) becomeSmall(screen);
  else becomeLarge(screen);
}

function becomeSmall(screen: ScreenStore) {
  screen.saveSidebarTabsClosedToStorage();
  if (!screen.rootStore.settings.isWidgetMode && screen.rotatedScreenFlag === 0) screen.setSidebarTabsClosed();
  screen.rotatedScreenFlag = 0;
  // The dialog of the settings ends here. It must not come back over a document when the phone is turned again.
  if (!screen.tabSettingsIsActive) screen.rootStore.settings.resetActiveSettingsTab();
}

function becomeLarge(screen: ScreenStore) {
  const { uiStore, settings } = screen.rootStore;
  // A tablet turned to landscape and back keeps its open sidebar, unless another page was opened meanwhile.
  if (screen.sidebarTabsClosed) screen.rotatedScreenFlag = 0;
  else screen.rotatedScreenFlag = uiStore.currentFile?.isNote ? 2 : 1;
  screen.getSidebarTabsClosedFromStorage();
  if (screen.tabSettingsIsActive) screen.setSidebarTabsClosed(); // that tab exists on small screens only
  settings.setWidgetMode(false);
}
