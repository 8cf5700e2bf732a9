/**
 * Letters that join, stand on each other or run from the right, so that a font needs the whole word: of the scripts from Hebrew to Burmese
 * and from Khmer to Mongolian, the parts of Korean syllables, and the forms of Arabic that PDFs hold.
 */
export const joinedLetters = /(?:[\u0590-\u109f\u1100-\u11ff\u1780-\u18af\ufb1d-\ufdff\ufe70-\ufefc]|\u200c|\u200d)+/;
