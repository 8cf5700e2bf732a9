import { makeAutoObservable } from 'mobx';
import type { RootStore } from '../root/root-store';

/** Finds notes in the list of the NOTES tab, by their names. */
export class NotesSearchStore {
  query = '';

  constructor(readonly rootStore: RootStore) {
    makeAutoObservable(this, { rootStore: false }, { autoBind: true });
  }

  get hasQuery(): boolean {
    return this.query !== '';
  }
  get foundNotes() {
    const wanted = this.query.trim().toLowerCase();
    return this.rootStore.notes.activeNotesList.filter((note) => note.title.toLowerCase().includes(wanted));
  }
  search(query: string): void {
    this.query = query;
  }
  clear(): void {
    this.query = '';
    this.rootStore.editorUI.clearMarkHighlightSearch();
  }
}
