/** The interface languages, by their plain codes. */
export const supportedLanguages = ['en', 'bn', 'de', 'es', 'fr', 'hi', 'it', 'ja', 'ko', 'pt', 'ru', 'ur', 'vi', 'zh'] as const;
export type LanguageCode = (typeof supportedLanguages)[number];

/** The tables that this build carries, each in a file of its own that is loaded when its language is used. */
export const compiledTranslationTables = import.meta.glob<object>('./*/translation.json', { import: 'default' });

const tableOf = (code: string) => compiledTranslationTables[`./${code}/translation.json`];

/** "pt-BR" becomes "pt"; a language without a table would show every text as its key, so it becomes English. */
export function cleanLanguageCode(code: string | null | undefined): LanguageCode {
  const plain = (code ?? '').toLowerCase().split(/[-_]/)[0];
  return supportedLanguages.find((known) => known === plain && tableOf(known)) ?? 'en';
}

export function loadCompiledTable(code: string): Promise<object> {
  const load = tableOf(code);
  return load ? load() : Promise.reject(new Error(`There is no table of the language "${code}".`));
}
