import { textIn } from '../http/fields';
import { Refusal } from '../http/refusals';
import type { Store } from '../store/store';
import { authorsIn } from './authors';

const LONGEST_TITLE = 256;

/** The fields that a request names, as they are stored. The HTML that comes along is not kept: it is made anew from the text. */
export function articleFields(store: Store, body: unknown): Record<string, string> {
  const title = textIn(body, 'title')?.trim();
  if (title === '') throw new Refusal(400, 'invalid_article_title');
  if (title !== undefined && title.length > LONGEST_TITLE) throw new Refusal(400, 'article_title_too_long');
  const status = textIn(body, 'status');
  if (status !== undefined && !['draft', 'published'].includes(status)) throw new Refusal(400, 'invalid_article_status');
  const article_type = textIn(body, 'article_type');
  if (article_type !== undefined && !['review', 'research', 'tutorial'].includes(article_type))
    throw new Refusal(400, 'invalid_request_body');
  const authors = textIn(body, 'authors');
  const given = {
    title,
    status,
    article_type,
    article_authors: authors === undefined ? undefined : JSON.stringify(authorsIn(store, authors)),
    description: textIn(body, 'description'),
    image_url: textIn(body, 'image_url'),
    qmd: textIn(body, 'qmd')?.toWellFormed(),
  };
  return Object.fromEntries(Object.entries(given).filter((entry): entry is [string, string] => entry[1] !== undefined));
}
