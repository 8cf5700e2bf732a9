export { i18n, i18nReady, isEnglish, switchLanguage } from './i18n';
export { cleanLanguageCode, type LanguageCode, supportedLanguages } from './languages';
export { TranslatedRichText } from './rich-text';
export { translateVariableKey } from './run-time-keys';
