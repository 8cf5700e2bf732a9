/** What turns a formula's MathML into words. */
export interface SpeechEngine {
  toSpeech(mathml: string): string;
}

/** The words of one formula. A formula without words is still a formula, so this never fails. */
export function getSpeech(engine: SpeechEngine | undefined, mathml: string): string {
  try {
    return (engine as SpeechEngine).toSpeech(mathml);
  } catch (error) {
    console.log(`ERROR=>[getSpeech]=>${error}`);
    return '';
  }
}
