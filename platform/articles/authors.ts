import type { Store } from '../store/store';

/** A user of the service, or somebody else by his name. */
export type ArticleAuthor = { username: string } | { author: string };

/** Reads "@ann, Emmy Noether". An "@" before a name that no user has is only a letter. */
export function authorsIn(store: Store, text: string): ArticleAuthor[] {
  const authors = text
    .split(',')
    .map((name) => name.trim())
    .filter(Boolean);
  const named = authors.filter((author) => author.startsWith('@')).map((author) => author.slice(1));
  const users = store.all<{ username: string }>('SELECT username FROM users WHERE username IN (SELECT value FROM json_each(:named))', {
    named: JSON.stringify(named),
  });
  const byName = new Map(users.map((user) => [`@${user.username.toLowerCase()}`, user]));
  return authors.map((author) => byName.get(author.toLowerCase()) ?? { author });
}

export const authorsText = (authors: ArticleAuthor[]) =>
  authors.map((one) => ('username' in one ? `@${one.username}` : one.author)).join(', ');
