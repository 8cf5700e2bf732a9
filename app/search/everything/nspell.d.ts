declare module 'nspell' {
  interface Speller {
    correct: (word: string) => boolean;
    /** Better words, the best first. A word that is right has none. */
    suggest: (word: string) => string[];
  }
  export default function nspell(affixes: string, words: string): Speller;
}
