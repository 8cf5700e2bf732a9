import { execFile } from 'node:child_process';
import { promisify } from 'node:util';

export interface MachineFont {
  family: string;
  letters: [first: number, last: number][];
}

const format = '%{family[0]}\t%{fontformat}\t%{weight}\t%{charset}\n';
/** From "Book" to "Medium"; the other faces of a family have the same letters at most. */
const usualWeights = [75, 100];
/** TeX can't print these, though they have letters. */
const unfit = /Color Emoji|LastResort|Adobe Blank/i;

function readFont(line: string): MachineFont[] {
  const [family, kind, weight, ranges = ''] = line.split('\t');
  const isUsual = Number(weight) >= usualWeights[0] && Number(weight) <= usualWeights[1];
  if (!isUsual || !/^(?:TrueType|CFF)$/.test(kind) || !/^[\w .-]+$/.test(family) || unfit.test(family)) return [];
  const letters = ranges.split(' ').map((range): [number, number] => {
    const [first, last = first] = range.split('-').map((code) => Number.parseInt(code, 16));
    return [first, last];
  });
  return [{ family, letters }];
}

/** The fonts that are installed here, with their letters; none where the program is missing that knows them. */
export async function machineFonts(): Promise<MachineFont[]> {
  const found = await promisify(execFile)('fc-list', [':slant=0', '--format', format], { maxBuffer: 2 ** 26 }).catch(() => undefined);
  const fonts = new Map(found?.stdout.split('\n').flatMap((line) => readFont(line).map((font) => [font.family, font])));
  return [...fonts.values()];
}

export const hasLetter = ({ letters }: MachineFont, sign: string): boolean => {
  const code = sign.codePointAt(0) ?? 0;
  return letters.some(([first, last]) => code >= first && code <= last);
};

/** The font that has most of the given signs; among equals the one that is named first. */
export function bestFont(fonts: MachineFont[], signs: string[], named: string[]): MachineFont | undefined {
  const placeOf = ({ family }: MachineFont) => (named.includes(family) ? named.indexOf(family) : named.length);
  const [best] = fonts
    .map((font) => ({ font, count: signs.filter((sign) => hasLetter(font, sign)).length }))
    .filter(({ count }) => count > 0)
    .sort((one, other) => other.count - one.count || placeOf(one.font) - placeOf(other.font));
  return best?.font;
}
