import type { FastifyInstance } from 'fastify';
import { noteChannel } from '../channels/names';
import type { Context } from '../context';
import { textIn } from '../http/fields';
import { Refusal, type RefusalId } from '../http/refusals';
import type { Revision } from './revisions';
import { needEditor } from './rights';
import { textOfRevision } from './texts';

type OfNote = { Params: { uuid: string } };
type OfRevision = { Params: { uuid: string; id: string } };

const LONGEST_NAME = 100;
const columns = 'id, name, author, created_at, version';

export function revisionRoutes(http: FastifyInstance, { store, change }: Context) {
  const needRevision = (noteUuid: string, id: string): Revision => {
    const revision = store.get<Revision>(`SELECT ${columns} FROM revisions WHERE note_uuid = :noteUuid AND id = :id`, {
      noteUuid,
      id: Number(id),
    });
    if (!revision) throw new Refusal(404, 'unknown_note');
    return revision;
  };

  http.get<OfNote>('/v3/notes/:uuid/revisions', ({ user, params }) => {
    const noteUuid = needEditor(store, params.uuid, user.userId);
    return {
      note_revisions: store.all<Revision>(`SELECT ${columns} FROM revisions WHERE note_uuid = :noteUuid ORDER BY version DESC`, {
        noteUuid,
      }),
    };
  });

  http.get<OfRevision>('/v3/notes/:uuid/revisions/:id', ({ user, params }) => {
    const { id } = needRevision(needEditor(store, params.uuid, user.userId), params.id);
    return { content: textOfRevision(store, id) };
  });

  // Names a revision; "" takes the name away.
  http.patch<OfRevision>('/v3/notes/:uuid/revisions/:id', ({ user, params, body }) => {
    const name = textIn(body, 'name') ?? '';
    const faults: RefusalId[] = [];
    if (name.length > LONGEST_NAME) faults.push('revision_name_too_long');
    if (name !== name.trim()) faults.push('revision_name_not_trimmed');
    if (faults.length) throw new Refusal(400, ...faults);
    return change((announce) => {
      const note_uuid = needEditor(store, params.uuid, user.userId);
      const revision = { ...needRevision(note_uuid, params.id), name: name || null };
      store.run('UPDATE revisions SET name = :name WHERE id = :id', { name: revision.name, id: revision.id });
      announce(noteChannel(note_uuid), { message_type: 'note_revision', note_uuid, revision });
      return revision;
    });
  });

  http.get<OfNote>('/v3/notes/:uuid/revision-editors', ({ user, params }) => {
    const noteUuid = needEditor(store, params.uuid, user.userId);
    const authors = 'SELECT id AS user_id, username FROM users WHERE id IN (SELECT author FROM revisions WHERE note_uuid = :noteUuid)';
    return { editors: store.all(authors, { noteUuid }) };
  });
}
