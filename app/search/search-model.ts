import { MainScreen } from '../core/main-screen';
import type { RootStore } from '../root/root-store';

/** The home page. Its search comes later: for now there is nothing to clear and no query in its address. */
export class SearchModel {
  readonly searchData: Record<string, string> = {};

  constructor(readonly rootStore: RootStore) {}

  openSearch = (): void => {
    const { screen } = this.rootStore.uiStore;
    screen.setActiveTabHome();
    screen.syncURL(MainScreen.HOME, this.searchData);
  };
  resetSearch = (): void => {
    this.rootStore.editorUI.clearMarkHighlightSearch();
  };
}
