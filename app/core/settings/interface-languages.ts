export interface InterfaceLanguage {
  /** The English name; also names the language's text in the tables. */
  name: string;
  nativeName: string;
}

export const interfaceLanguages: Record<string, InterfaceLanguage> = {
  en: { name: 'English', nativeName: 'English' },
  bn: { name: 'Bengali', nativeName: 'বাঙালি' },
  de: { name: 'German', nativeName: 'Deutsch' },
  es: { name: 'Spanish; Castilian', nativeName: 'Español, Castellano' },
  fr: { name: 'French', nativeName: 'Français' },
  hi: { name: 'Hindi', nativeName: 'हिन्दी, हिंदी' },
  it: { name: 'Italian', nativeName: 'Italiano' },
  ja: { name: 'Japanese', nativeName: '日本語 (にほんご／にっぽんご)' },
  ko: { name: 'Korean', nativeName: '한국어' },
  pt: { name: 'Portuguese', nativeName: 'Português' },
  ru: { name: 'Russian', nativeName: 'Русский' },
  ur: { name: 'Urdu', nativeName: 'اردو' },
  vi: { name: 'Vietnamese', nativeName: 'Tiếng Việt' },
  zh: { name: 'Chinese', nativeName: '中文 (Zhōngwén), 汉语, 漢語' },
};
