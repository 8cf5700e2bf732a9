import type { NoteRecord } from '../files/records';

export interface OfflineNotesObject {
  saveNote?: (note: NoteRecord) => void;
  patchNoteByUuid?: (uuid: string, changes: object, answer: (value: unknown) => void) => void;
  deleteNoteByUuid?: (uuid: string) => void;
}

/** The desktop app's own copies of the notes. We only write them. */
export class OfflineNotesApi {
  webChannelObject?: OfflineNotesObject;

  init(object: OfflineNotesObject | undefined) {
    this.webChannelObject = object;
  }
  /** False when nothing was saved. */
  saveNote(note: NoteRecord | undefined): boolean {
    if (!this.webChannelObject?.saveNote || !note?.slug) return false;
    this.webChannelObject.saveNote(note);
    return true;
  }
  patchNoteByUuid(uuid: string, changes: object): Promise<unknown> {
    return new Promise((answer) => {
      if (this.webChannelObject?.patchNoteByUuid) this.webChannelObject.patchNoteByUuid(uuid, changes, answer);
      else answer(undefined);
    });
  }
  deleteNoteByUuid(uuid: string) {
    this.webChannelObject?.deleteNoteByUuid?.(uuid);
  }
}
