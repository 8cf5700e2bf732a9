import type { Store } from '../store/store';

/** A user of the service, or somebody else by his name. */
export type ArticleAuthor = { username: string } | { author: string };

/** Reads "@ann, Emmy Noether". An "@" before a name that no user has is only a letter. */
export const authorsIn = (store: Store, text: string): ArticleAuthor[] =>
  text
    .split(',')
    .map((name) => name.trim())
    .filter(Boolean)
    .map((author) => {
      const user =
        author.startsWith('@') &&
        store.get<{ username: string }>('SELECT username FROM users WHERE username = :name', { name: author.slice(1) });
      return user || { author };
    });

export const authorsText = (authors: ArticleAuthor[]) =>
  authors.map((one) => ('username' in one ? `@${one.username}` : one.author)).join(', ');
