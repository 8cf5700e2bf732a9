import { makeAutoObservable, reaction } from 'mobx';

/** What is loading. The host page's own loader covers everything until the first screen has what it needs. */
export class LoadersStore {
  isLoadingNotesList = false;
  isLoading = true;
  isLoadingPreview = false;
  isLoadingEditor = false;
  isMainLoading = true;
  isSuspended = false;

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true });
    reaction(
      () => this.isMainLoading || this.isSuspended,
      (covered) => {
        const loader = globalThis.document?.getElementById('html-loader');
        if (loader) loader.style.display = covered ? 'block' : 'none';
        if (!covered) console.log('%%%%%%%%%%%%%% hideMainLoading %%%%%%%%%%%%');
      },
    );
  }

  setLoadingNotesList(flag: boolean) {
    this.isLoadingNotesList = flag;
  }
  setLoading(flag: boolean) {
    this.isLoading = flag;
  }
  setLoadingPreview(flag: boolean) {
    this.isLoadingPreview = flag;
  }
  setLoadingEditor(flag: boolean) {
    this.isLoadingEditor = flag;
  }
  setSuspended(flag: boolean) {
    this.isSuspended = flag;
  }
  hideMainLoading() {
    this.isLoading = false;
    this.isLoadingPreview = false;
    this.isMainLoading = false;
  }
  resetAllLoadings() {
    this.isLoadingNotesList = false;
    this.isLoading = true;
    this.isLoadingPreview = false;
    this.isLoadingEditor = false;
    this.isMainLoading = true;
  }
}
