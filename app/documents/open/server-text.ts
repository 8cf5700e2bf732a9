import type { QuenloFile } from '../../core/files/quenlo-file';
import type { NoteRecord } from '../../core/files/records';

/** More saves than this don't fail in a row: the editor is locked while the page is offline. */
const MOST_SENT = 50;

/**
 * What this page knows of the open document's text on the server. The file's `version` says which of the server's texts
 * the editor's is based on. It changes only here: with the text, or when a newer version turns out to hold our own text.
 */
export class ServerText {
  /** The text last loaded or saved, and all that were sent since: a save may have arrived whose reply was lost. */
  private ours: string[];
  /** Somebody else's newer text is on the server. */
  isBehind = false;

  constructor(
    public file: QuenloFile,
    text = file.content,
  ) {
    this.ours = [text];
  }

  /** Whether a record of the server has a newer text than ours is based on, and whose that is. */
  compare({ version = 0, content }: Partial<NoteRecord>): 'old' | 'own' | 'foreign' {
    if (version <= this.file.version) return 'old';
    return content !== undefined && this.ours.includes(content) ? 'own' : 'foreign';
  }

  sending(text: string) {
    if (!this.ours.includes(text)) this.ours = [...this.ours.slice(-MOST_SENT), text];
  }
  /** The server has this text, and what is typed from now on is based on it. `shown` may be newer already. */
  agree(record: Partial<NoteRecord>, text: string | undefined, shown = text) {
    const { content: _content, ...fields } = record;
    this.file.updateData(shown === undefined ? fields : { ...fields, content: shown });
    this.ours = text === undefined ? [] : [text];
    this.isBehind = false;
  }

  /** The typed text goes on in a record that was loaded anew. */
  continueIn(file: QuenloFile, typed: string) {
    const newer = this.compare(file.noteData ?? {});
    if (newer === 'foreign') this.isBehind = true;
    if (newer !== 'own') file.updateData({ version: this.file.version });
    setText(file, typed);
    this.file = file;
  }

  /** Text typed earlier, over version `basedOn`, is put into a record that was just loaded. */
  static resume(file: QuenloFile, typed: string, basedOn: number): ServerText {
    const resumed = new ServerText(file);
    if (basedOn < file.version) {
      resumed.ours = [];
      resumed.isBehind = true;
      file.updateData({ version: basedOn });
    }
    // It may be on its way to the server already.
    resumed.sending(typed);
    setText(file, typed);
    return resumed;
  }
}

function setText(file: QuenloFile, text: string) {
  const record = file.noteData ?? file.articleData;
  if (record) record.content = text;
}
