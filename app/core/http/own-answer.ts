import type { AxiosResponse } from 'axios';

/**
 * Others may stand between the page and its server, and answer in its place: the network of a hotel says 200 to everything and
 * shows its own sign-in page. Taken for a save, that would lose the text; as a failure of the line it is tried again.
 */
export const ownAnswer =
  <Data>(isOurs: (data: Data) => boolean) =>
  (reply: AxiosResponse<Data>): AxiosResponse<Data> => {
    if (typeof reply.data === 'object' && reply.data !== null && isOurs(reply.data)) return reply;
    throw Object.assign(new Error('Somebody else has answered in the place of the server.'), { response: { status: 502 } });
  };
