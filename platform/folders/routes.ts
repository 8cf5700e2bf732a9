import type { FastifyInstance } from 'fastify';
import type { Context } from '../context';
import { folderTree } from './records';

export function folderRoutes(http: FastifyInstance, { store }: Context) {
  http.get('/v1/folders', ({ user }) => folderTree(store, user.userId));
}
