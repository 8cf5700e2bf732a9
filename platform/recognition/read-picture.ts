import { loadImage } from '@napi-rs/canvas';
import { readCleaned } from './formulas/read-formula';
import { cleanPicture } from './formulas/signs/clean';
import { between, type Delimiters, nothing, type Reading } from './requests';
import { readMixed } from './text/mixed';
import { isProse } from './text/sure-words';
import { readWords } from './text/words';

/** From here on it pays to look for words first: a paragraph takes seconds to be refused as a formula. */
const manySigns = 40;

/** A formula can hold words, but a sentence with a formula in it is text. */
function isFormula(latex: string): boolean {
  const words = [...latex.matchAll(/\\text\{([^}]*)\}/g)].flatMap(([, text]) => text.trim().split(/\s+/));
  if (!words.length) return true;
  const rest = latex.replace(/\\text\{[^}]*\}|[\d.,:;!?()\s]|\\[,;: ]/g, '');
  return rest !== '' && (words.length < 2 || /\\frac|\\begin/.test(rest));
}

/** What a picture says: one formula, text with formulas in it, or nothing. */
export async function readPicture(bytes: Uint8Array, delimiters: Delimiters): Promise<Reading> {
  const picture = cleanPicture(await loadImage(Buffer.from(bytes)));
  if (!picture) return nothing;
  const words = picture.blobs.length > manySigns ? await readWords(picture) : undefined;
  const formula = words && isProse(words) ? undefined : readCleaned(picture);
  if (formula && isFormula(formula.latex))
    return { latex: formula.latex, text: between(formula.latex, delimiters.inline), confidence: formula.agreement };
  const text = readMixed(picture.darker ?? picture, words ?? (await readWords(picture)), delimiters);
  return text ? { ...text, latex: '' } : nothing;
}
