import { escapeRegExp } from 'lodash-es';
import type { ArticleAuthor } from '../files/records';

/** The first free name among "Folder", "Folder 2", "Folder 3" and so on. */
export function uniqueNumberedName(base: string, items: readonly { title: string }[]): string {
  const numbered = new RegExp(`^${escapeRegExp(base)} (?:(\\d+)|\\((\\d+)\\))$`, 'i');
  const taken = items.flatMap(({ title }) => {
    if (title === base) return 1;
    const [, plain, bracketed] = numbered.exec(title) ?? [];
    return (plain ?? bracketed) ? Number(plain ?? bracketed) : [];
  });
  return taken.length ? `${base} ${taken.reduce((a, b) => Math.max(a, b)) + 1}` : base;
}

export const authorsToText = (authors: readonly ArticleAuthor[] = []): string =>
  authors.map(({ username, author }) => (username ? `@${username}` : author)).join(', ');
