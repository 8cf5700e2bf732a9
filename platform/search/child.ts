import { answer } from '../jobs/answer';
import { Store } from '../store/store';
import { type SearchRequest, searches } from './searches';

let store: Store | undefined;

// As text: the platform only passes it on.
answer<SearchRequest, string>(async ({ name, folder, search }) => {
  store ??= new Store(folder, { readonly: true });
  return JSON.stringify(await searches[name](store, search as never));
});
