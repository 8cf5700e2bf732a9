import { createInstance } from 'i18next';
import ChainedBackend, { type ChainedBackendOptions } from 'i18next-chained-backend';
import resourcesToBackend from 'i18next-resources-to-backend';
import { initReactI18next } from 'react-i18next';
import { cleanLanguageCode, loadCompiledTable, supportedLanguages } from './languages';

declare const BUILD_HASH: string | undefined;
const buildHash = typeof BUILD_HASH === 'string' ? BUILD_HASH : 'dev';

const servedTable = async (language: string, namespace: string): Promise<object> => {
  const reply = await fetch(`/assets/locales/${language}/${namespace}.json?hash=${buildHash}`);
  const table: unknown = reply.ok ? await reply.json() : undefined;
  if (!table || typeof table !== 'object' || !Object.keys(table).length) throw new Error('The served table is missing or empty.');
  return table;
};

function startLanguage() {
  try {
    return cleanLanguageCode(localStorage.getItem('userLanguage'));
  } catch {
    return 'en';
  }
}

const reportMissingKey = (languages: readonly string[], _namespace: string, key: string) =>
  console.error('Missing localization key!', '\nLanguages:', languages, '\nKey:', key);

// The back end unwraps a member "default", and our tables have a text of that name: wrapped, the whole table arrives.
const source = (load: (language: string, namespace: string) => Promise<object>) =>
  resourcesToBackend(async (language: string, namespace: string) => ({ default: await load(language, namespace) }));

export const i18n = createInstance();

/** Resolves when the first table is there. Screens wait for it by themselves. */
export const i18nReady = i18n
  .use(initReactI18next)
  .use(ChainedBackend)
  .init<ChainedBackendOptions>({
    lng: startLanguage(),
    fallbackLng: false,
    supportedLngs: supportedLanguages,
    saveMissing: true,
    saveMissingTo: 'all',
    missingKeyHandler: reportMissingKey,
    // The screens show texts, never markup: escaping here would show "&amp;" to people.
    interpolation: { escapeValue: false },
    backend: { backends: [source(servedTable), source(loadCompiledTable)] },
  });

export const isEnglish = (): boolean => i18n.language === 'en';
