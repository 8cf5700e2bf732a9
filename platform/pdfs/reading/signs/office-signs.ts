/** The signs of a font by their codes in it. */
type Signs = ReadonlyMap<number, string>;
const from = (first: number, signs: string) => [...signs].map((sign, i) => [first + i, sign] as const);

/** The Symbol font. Its two forms of phi are those of TeX. */
const symbol: Signs = new Map([
  ...from(0x21, '!∀#∃%&∋()*+,−./0123456789:;<=>?≅ΑΒΧΔΕΦΓΗΙϑΚΛΜΝΟΠΘΡΣΤΥςΩΞΨΖ[∴]⊥_'),
  ...from(0x61, 'αβχδεϕγηιφκλμνοπθρστυϖωξψζ{|}∼'),
  ...from(0xa1, 'ϒ′≤/∞ƒ♣♦♥♠↔←↑→↓°±″≥×∝∂•÷≠≡≈…'),
  ...from(0xbf, '↵ℵℑℜ℘⊗⊕∅∩∪⊃⊇⊄⊂⊆∈∉∠∇®©™∏√⋅¬∧∨⇔⇐⇑⇒⇓◊⟨®©™∑⎛⎜⎝⎡⎢⎣⎧⎨⎩⎪'),
  ...from(0xf1, '⟩∫⌠⎮⌡⎞⎟⎠⎤⎥⎦⎫⎬⎭'),
]);

/** What the formulas of office programs need besides. */
const extra: Signs = new Map([
  ...from(0x4b, '…⋯⋮⋰⋱'),
  ...from(0x51, '∵'),
  ...from(0x68, 'ℏ'),
  ...from(0x6c, 'ℓ'),
  ...from(0x6f, '°'),
  ...from(0x72, '\u20d7'),
  ...from(0x76, '\u20d7'),
]);

/** The marks of lists and forms, and arrows. */
const wingdings: Signs = new Map([
  ...from(0x6c, '●❍■□❑❑❒◆◆◆❖◆'),
  ...from(0x9e, '••▪○○○◉◎○▪□'),
  ...from(0xaa, '✦★✶'),
  ...from(0xb2, '✧'),
  ...from(0xd8, '➢'),
  ...from(0xdf, '←→↑↓'),
  ...from(0xe8, '➔'),
  ...from(0xf0, '⇨'),
  ...from(0xfb, '✗✓☒☑'),
]);

/** Signs of Cambria Math in other sizes, which have no character of their own. */
const cambria: Signs = new Map([
  ...from(932, '/'),
  ...from(962, '∏∑'),
  ...from(1318, '\u20d7'),
  ...from(1516, '∫'),
  ...from(3364, '\u0305\u0305'),
  ...from(3377, '\u20d7'),
  ...from(3505, '∫'),
  ...from(3515, '∮'),
  ...from(3533, '∑'),
  ...from(3629, '|'),
  ...from(4708, '|'),
]);

const fonts: readonly [RegExp, Signs][] = [
  [/^Symbol/, symbol],
  [/^MT-?Extra/, extra],
  [/^Wingdings(-Regular)?$/, wingdings],
  [/^CambriaMath/, cambria],
];
/** The signs of a font that files give no characters, if it is one of office programs. */
export const officeSigns = (name: string): Signs | undefined => fonts.find(([pattern]) => pattern.test(name))?.[1];

/**
 * The character of such a sign. Windows gives the code in the font as U+F000 and more, Apple as it is. Glyphs of Cambria Math get the
 * character that has their number.
 */
export function officeSign(signs: Signs, code: number, text: string): string | undefined {
  const given = text.codePointAt(0) ?? 0;
  if (given > 0xf000 && given < 0xf100) return signs.get(given - 0xf000);
  return (signs === cambria && given === code) || (signs === wingdings && given < 0x100) ? signs.get(given) : undefined;
}
