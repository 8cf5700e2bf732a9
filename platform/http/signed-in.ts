import type { FastifyInstance } from 'fastify';
import { type SignedIn, signedInBy } from '../accounts/sign-ins';
import type { Store } from '../store/store';
import { Refusal } from './refusals';

declare module 'fastify' {
  interface FastifyRequest {
    /** Who sent the request; there only behind `needSignIn`. */
    user: SignedIn;
  }
}

/** Refuses all requests of `http` that carry no valid token, before their body is read. */
export function needSignIn(http: FastifyInstance, store: Store) {
  http.addHook('onRequest', async (request) => {
    const { authorization } = request.headers;
    const user = signedInBy(store, authorization);
    if (!user) throw new Refusal(401, authorization ? 'invalid_access_token' : 'missing_access_token');
    request.user = user;
  });
}
