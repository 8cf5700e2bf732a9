import { loadImage } from '@napi-rs/canvas';
import { cleanPicture } from './formulas/signs/clean';
import { between, type Delimiters, nothing, type Reading } from './requests';
import { readTable } from './tables/read-table';
import { FormulasInText } from './text/formulas-in-text';
import { readMixed } from './text/mixed';
import { isProse } from './text/sure-words';
import { readWords } from './text/words';

/** From here on it pays to look for words first: a sentence takes seconds to be refused as a formula. */
const manySigns = 14;

/** What stands in brackets, above or below another: "otherwise" in a definition by cases, or "distance" over "time". */
const inner = /\\begin\{(\w+)\}.*?\\end\{\1\}|(?<!\\text)\{[^{}]*\}/gs;

/** A formula can hold words, but words with blanks between them and the formula are a sentence. */
function isFormula(latex: string): boolean {
  let [outer, before] = [latex, ''];
  while (outer !== before) [outer, before] = [outer.replace(/\\(math(?:rm|bf)|text)\{(\w*)\}/g, '\\text{$2}').replace(inner, ''), outer];
  return !/\\text\{[^}]*\}/.test(outer) || !/\\text\{[^}]* [^}]*\}/.test(outer);
}

/** What a picture says: one formula, text with formulas in it, or nothing. */
export async function readPicture(bytes: Uint8Array, delimiters: Delimiters): Promise<Reading> {
  const picture = cleanPicture(await loadImage(Buffer.from(bytes)));
  if (!picture) return nothing;
  const writing = picture.darker ?? picture;
  const formulas = new FormulasInText(writing);
  const table = await readTable(writing, formulas, delimiters);
  if (table) return table;
  const words = picture.blobs.length > manySigns ? await readWords(picture) : undefined;
  const formula = words && isProse(words) ? undefined : formulas.whole(picture.darker && picture);
  if (formula && isFormula(formula.latex))
    return { latex: formula.latex, text: between(formula.latex, delimiters.inline), confidence: formula.agreement };
  return readMixed(writing, words ?? (await readWords(picture)), formulas, delimiters) ?? nothing;
}
