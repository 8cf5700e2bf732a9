import { makeAutoObservable } from 'mobx';
import type { RootStore } from '../../core/root/root-store';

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

  async fetchContent(_noteUUID: string, _revisionID: number, _signal: AbortSignal): Promise<string> {
    return '';
  }
}
