import type { FastifyInstance } from 'fastify';
import { Child } from '../jobs/child';
import { Children } from '../jobs/children';
import type { Article } from './records';

export interface Rendered {
  html: string;
  style: string;
}

const IDLE = 60_000;
const MOST_REMEMBERED = 50;

/** Renders articles, and remembers the last ones that were read. One full of formulas takes seconds: others by its author wait for it. */
export function articleRenderer(
  http: FastifyInstance,
): (article: Pick<Article, 'public_id' | 'modified_at' | 'qmd' | 'user_id'>) => Promise<Rendered> {
  const children = new Children(2, () => new Child<string, Rendered>(new URL('./rendering-child.ts', import.meta.url), { idle: IDLE }));
  http.addHook('onClose', async () => children.close());
  const byIdAndTime = new Map<string, Promise<Rendered>>();

  return ({ public_id, modified_at, qmd, user_id }) => {
    const key = `${public_id} ${modified_at}`;
    const known = byIdAndTime.get(key);
    if (known) return known;
    const rendered = children.ask(qmd, { user: user_id });
    byIdAndTime.set(key, rendered);
    rendered.catch(() => byIdAndTime.delete(key));
    if (byIdAndTime.size > MOST_REMEMBERED) byIdAndTime.delete(byIdAndTime.keys().next().value as string);
    return rendered;
  };
}
