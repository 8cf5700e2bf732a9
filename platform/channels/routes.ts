import type { FastifyInstance } from 'fastify';
import type { Context } from '../context';
import { needEditor } from '../notes/rights';
import { makeKey } from './keys';
import { noteChannel, userChannels } from './names';

export function channelRoutes(http: FastifyInstance, { store }: Context) {
  http.get('/v1/channel/key', ({ user }) => {
    const names = userChannels(user.userId);
    return {
      key: makeKey(store, user.signInId, { userId: user.userId }),
      channel: names.kivos,
      channel_pdfs: names.pdfs,
      channel_conversions: names.conversions,
      channel_notes: names.notes,
      channel_folders: names.folders,
    };
  });
  http.get<{ Params: { uuid: string } }>('/v1/channel/key/notes/:uuid', ({ user, params }) => {
    const noteUuid = needEditor(store, params.uuid, user.userId);
    return { key: makeKey(store, user.signInId, { noteUuid }), channel: noteChannel(noteUuid) };
  });
}
