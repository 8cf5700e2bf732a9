import nspell from 'nspell';
import { correctedQuery } from './query-words';

export interface SpellingQuestion {
  /** The dictionary's files without their endings. */
  dictionary: string;
  query: string;
}

// Its own thread: reading the words takes a while, and so does a long word that is in no dictionary.
const scope = self as unknown as {
  onmessage: (event: MessageEvent<SpellingQuestion>) => void;
  postMessage: (correction: string) => void;
};

const read = async (address: string) => {
  const reply = await fetch(address);
  if (!reply.ok) throw new Error(`There is no dictionary at ${address}.`);
  return reply.text();
};
let speller: Promise<ReturnType<typeof nspell>> | undefined;

scope.onmessage = async ({ data: { dictionary, query } }) => {
  speller ??= Promise.all([read(`${dictionary}.aff`), read(`${dictionary}.dic`)]).then(([aff, dic]) => nspell(aff, dic));
  try {
    const words = await speller;
    scope.postMessage(correctedQuery(query, (word) => words.suggest(word)));
  } catch (error) {
    // Without a dictionary nothing is suggested; the next question tries again.
    speller = undefined;
    console.error(error);
    scope.postMessage(query);
  }
};
