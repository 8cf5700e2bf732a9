/**
 * For places without a browser: how wide letters are in a usual serif font, in em. Taken from the font Tinos 5.3.0 (SIL Open Font
 * License 1.1), in steps that the eye doesn't miss.
 */
const widths: [width: number, letters: string][] = [
  [0.28, 'ijltιі'],
  [0.34, 'IfrΙІ'],
  [0.4, 'JsςτεζгзєэҐґ'],
  [0.45, 'acezγνξχаестья'],
  [0.56, 'FPSРФσφБГЬЗ'],
  [0.65, 'BCELRTZΒΓΔΕΖΞΤΣψωВЕКСТЧЭЯЄмфжы'],
  [0.74, 'ADGHKNOQUVXYwœØΑΗΘΚΛΝΟΠΥΦΧΨΩАДИЛНОПУХЦЪюшщm'],
  [0.9, 'MWŒÆΜМЖЫ'],
  [1, 'ШЩЮ№'],
];
const widthOfLetter = new Map(widths.flatMap(([width, letters]) => [...letters].map((letter) => [letter, width] as const)));
const wide = /[\u1100-\u115f\u2e80-\ua4c6\uac00-\ud7a3\uf900-\ufaff\ufe30-\ufe6b\uff01-\uff60]|\p{Extended_Pictographic}/u;
/** The scripts of Tamil, Malayalam, Sinhala, Burmese and Khmer. */
const broad = /[\u0b80-\u0bff\u0d00-\u0dff\u1000-\u109f\u1780-\u17ff]/;
const widthOf = (letter: string) => widthOfLetter.get(letter) ?? (wide.test(letter) ? 1 : broad.test(letter) ? 0.75 : 0.5);

/** An accent takes no room of its own. The parts of a Korean syllable share one square. */
const estimate = (text: string): number =>
  [
    ...text
      .normalize('NFD')
      .replace(/\p{Nonspacing_Mark}/gu, '')
      .normalize('NFC'),
  ].reduce((sum, letter) => sum + widthOf(letter), 0);

const canvas = typeof OffscreenCanvas === 'undefined' ? null : new OffscreenCanvas(1, 1).getContext('2d');

/** The width of a text in a font, in em. Workers have no page to lay it out in, but they can measure. */
export function textWidth(text: string, family: string, style = '', weight = ''): number {
  if (!canvas) return estimate(text);
  canvas.font = `${style} ${weight} 100px ${family}`;
  return canvas.measureText(text).width / 100;
}
