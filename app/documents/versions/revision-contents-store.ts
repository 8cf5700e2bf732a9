import { makeAutoObservable } from 'mobx';
import type { RootStore } from '../../root/root-store';

interface RevisionContent {
  noteUUID: string;
  revisionID: number;
  content: string;
}

/** The texts of revisions that were looked at. They never change, so none is asked for twice. */
export class RevisionContentsStore {
  contents: RevisionContent[] = [];

  constructor(readonly rootStore: RootStore) {
    makeAutoObservable(this, { rootStore: false }, { autoBind: true });
  }

  /** "" for the id 0. */
  async fetchContent(noteUUID: string, revisionID: number, signal: AbortSignal): Promise<string> {
    if (!revisionID) return '';
    const known = this.findContent(noteUUID, revisionID);
    if (known !== undefined) return known;
    const content = await this.rootStore.apiNoteRevisions.getNoteRevision(noteUUID, revisionID, signal);
    this.contents.push({ noteUUID, revisionID, content });
    return content;
  }
  findContent(noteUUID: string, revisionID: number): string | undefined {
    return this.contents.find((known) => known.noteUUID === noteUUID && known.revisionID === revisionID)?.content;
  }
}
