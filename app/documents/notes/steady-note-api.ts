import { isRefusal } from '../../core/errors/failure';
import type { NoteRecord } from '../../core/files/records';
import { intoFolder } from '../../core/http/endpoints';
import type { NewNote, NoteContentChange } from '../../core/http/notes-api';
import { extractTrailingUuid } from '../../core/util/slugs';
import type { RootStore } from '../../root/root-store';

/**
 * How the stores read and write notes: at the server, with a copy of each answer for the desktop application.
 * Nobody waits for the copy, and it is never read here.
 */
export class SteadyNoteApi {
  constructor(readonly rootStore: RootStore) {}

  private get server() {
    return this.rootStore.apiNote;
  }
  private get copies() {
    return this.rootStore.offlineNotesApi;
  }

  async getNotes(): Promise<NoteRecord[] | undefined> {
    return (await this.server.getNotes()).data?.notes;
  }

  /** By uuid, by slug, or by an address that ends in the uuid. */
  async getNote(name: string): Promise<NoteRecord> {
    const id = extractTrailingUuid(name);
    const { data } = await this.server.getNote(id).catch((error) => {
      if (!isRefusal(error)) throw error;
      console.log('Get note failed with', error.response.status, 'status code. Retry as slug', id);
      return this.server.getNoteBySlug(id);
    });
    this.copies.saveNote(data);
    return data;
  }

  async postNotes(note: NewNote, uploadId?: string): Promise<NoteRecord> {
    const { data } = await intoFolder(note.folder_id, (folder_id) => this.server.postNotes({ ...note, folder_id }, uploadId));
    this.copies.saveNote(data);
    return data;
  }

  async patchNoteByUuid(uuid: string, changes: Partial<NoteRecord>): Promise<NoteRecord> {
    const { data } = await this.server.patchNoteByUuid(uuid, changes);
    this.copies.patchNoteByUuid(uuid, { ...data, fields_modified_offline: false });
    return data;
  }

  patchNoteContentByUuid(uuid: string, body: NoteContentChange): Promise<NoteRecord> {
    return this.patchNoteContentByUuidOnline(uuid, body);
  }
  async patchNoteContentByUuidOnline(uuid: string, body: NoteContentChange, signal?: AbortSignal): Promise<NoteRecord> {
    const { data } = await this.server.patchNoteContentByUuid(uuid, body, signal);
    this.copies.patchNoteByUuid(uuid, { ...body, ...data, content_modified_offline: false });
    return data;
  }

  async deleteNoteByUuid(uuid: string) {
    const { data } = await this.server.deleteNoteByUuid(uuid);
    if (data.message === 'deleted_note') this.copies.deleteNoteByUuid(uuid);
    else console.error('Not deleted Note!');
    return data;
  }

  /** Notes are edited online only: there is nothing to bring together. */
  setupAutoSync() {}
}
