import type { RootStore } from '../root/root-store';
import { DocumentSearch, type FoundPlace } from './in-documents/document-search';

interface SentNoteHit {
  uuid: string;
  title?: string;
  /** In bytes of the note's text. */
  exact_offset: { start: number; end: number };
  /** What stands around the place. */
  match: string;
}
export type NoteSearchHit = SentNoteHit & FoundPlace;

/** The search box of the NOTES tab. */
export class NotesSearchStore extends DocumentSearch<
  SentNoteHit,
  NoteSearchHit,
  { uuid: string; filename: string; results: NoteSearchHit[] }
> {
  constructor(rootStore: RootStore) {
    super(rootStore, {
      path: '/v1/search/notes',
      queryParam: 'notes_query',
      firstPage: { size: null, from: null },
      clearedPage: { size: null, from: 0 },
      toHit: (sent) => ({ ...sent, text: sent.match, hash: [sent.uuid, sent.exact_offset.start, sent.exact_offset.end].join('-') }),
      fileOf: ({ uuid, title }) => ({ id: uuid, name: title }),
      toGroup: (uuid, filename, results) => ({ uuid, filename, results }),
      clearMarks: ({ editorUI }) => editorUI.clearMarkHighlightSearch(),
    });
  }

  search = (query: string): void => {
    this.setQuery(query);
    this.searchFromApi();
  };
}
