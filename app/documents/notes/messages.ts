import { i18n } from 'locales';
import { statusOf } from '../../core/errors/failure';
import type { QuenloFile } from '../../core/files/quenlo-file';
import type { NoteRecord } from '../../core/files/records';
import { MainScreen } from '../../core/main-screen';
import type { RootStore } from '../../root/root-store';
import { type ChannelMessage, parseMessage } from '../realtime/channel-message';

const OWN_CHANNEL_MS = 1000;

/** A note's record whose uuid travels as `id`. */
interface NotesChannelMessage extends Partial<NoteRecord> {
  id: string;
  client_id?: string;
  deleted?: boolean;
}

/** Something changed in the notes of this user, on another page or by somebody else. */
export async function handleNotesMessage(root: RootStore, received: ChannelMessage): Promise<void> {
  const { collaborators, errors, notes, uiStore } = root;
  errors.clearError();
  const message = parseMessage<NotesChannelMessage>(received);
  if (!message) return;
  const { id, client_id, deleted, ...fields } = message;
  if (client_id === uiStore.clientId) return console.log('[NotesStore.handleNotesMessage]', 'Skip my own update');
  if (deleted) {
    leaveHistoryOf(root, id);
    return notes.loseNote(id);
  }
  const listed = notes.findNoteByUuid(id);
  if (!listed) return notes.fetchNewNote(id);
  // Without a new text it may tell that somebody has accepted his invitation.
  if (collaborators.noteUuid === id && (message.version ?? 0) <= listed.version) collaborators.reload(false);
  const open = uiStore.currentFile?.id === id ? uiStore.currentFile : undefined;
  if (open?.noteIsUncreated) return;
  if (open && open.version < (message.version ?? 0)) return expectNewerText(root, open, message.version ?? 0);
  notes.replaceNoteInNoteList({ ...fields, uuid: id } as NoteRecord);
  if (!open) return;
  const { version: _version, ...others } = fields;
  open.updateData(others);
  uiStore.screen.setTitle(open.title);
}

/** The open note's own channel brings its newer text, unless it was saved just before that channel was subscribed. */
function expectNewerText({ uiStore }: RootStore, open: QuenloFile, version: number) {
  const { currentData } = uiStore;
  setTimeout(() => {
    const isMissing = uiStore.currentFile === open && open.version < version && !currentData.serverText?.isBehind;
    if (isMissing) currentData.fetchCurrentNoteUpdates(open.id);
  }, OWN_CHANNEL_MS);
}

function leaveHistoryOf({ errors, uiStore }: RootStore, id: string) {
  if (uiStore.screen.main !== MainScreen.HISTORY_NOTE || uiStore.revisionUI.noteUUID !== id) return;
  errors.pushToast({ message: i18n.t('redirect.note_deleted', { uuid: id }) });
  uiStore.revisionUI.goToNotes();
}

/** Adds a note that another page has created. */
export async function fetchNewNote({ errors, loaders, notes, steadyApiNote }: RootStore, uuid: string): Promise<void> {
  try {
    notes.insertOrUpdate(notes.getNoteAsQuenloFile(await steadyApiNote.getNote(uuid)));
  } catch (error) {
    console.log('ERROR getting new note', error);
    loaders.hideMainLoading();
    // Deleted again already. Nobody here had asked for it.
    if (statusOf(error) !== 404) errors.checkErrorApi(error);
  }
}

export async function sendNoteEditorState({ apiNote, uiStore, user }: RootStore, uuid: string, editing: boolean): Promise<void> {
  const prefix = '[NotesStore.updateNoteEditorState]';
  if (!uuid) return console.error(prefix, 'Note UUID is not specified');
  const open = uiStore.currentFile;
  if (open?.noteIsUncreated) return console.log(prefix, 'Note is uncreated');
  if (open?.id !== uuid) return console.log(prefix, 'Note is closed already');
  try {
    const { data } = await apiNote.patchNoteEditorState(uuid, { username: user.userName, is_actively_editing: editing });
    if (data.message !== 'updated_note_editor_state') console.warn(prefix, 'Unexpected response', data);
  } catch (error) {
    console.error(prefix, 'Failed to update editor state', error);
  }
}
