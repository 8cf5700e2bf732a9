import { Endpoints, path } from './endpoints';

export interface NoteRevision {
  id: number;
  name: string | null;
  /** A user id. */
  author: number;
  created_at: string;
  version: number;
}

export class NoteRevisionsApi extends Endpoints {
  async getNoteRevisions(uuid: string, signal?: AbortSignal) {
    return (await this.client.get<{ note_revisions: NoteRevision[] }>(path`/v3/notes/${uuid}/revisions`, { signal })).data.note_revisions;
  }
  async getNoteRevision(uuid: string, revisionId: number, signal?: AbortSignal) {
    return (await this.client.get<{ content: string }>(path`/v3/notes/${uuid}/revisions/${revisionId}`, { signal })).data.content;
  }
  patchNoteRevision(uuid: string, revisionId: number, body: { name: string }, signal?: AbortSignal) {
    return this.client.patch(path`/v3/notes/${uuid}/revisions/${revisionId}`, body, { signal });
  }
}
