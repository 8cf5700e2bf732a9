// The fonts of a project have Latin, Greek and Cyrillic letters with their signs. Everything else is printed in a font of the
// machine that typesets it, one for each script.

interface Script {
  fonts: string[];
  /** By which rules lines are broken, where words have no blanks between them. */
  lines?: string;
  /** How the font is asked for its joined letters. */
  options?: string;
}

const notoFonts = (name: string, ...others: string[]) => [
  `Noto Serif ${name}`,
  `Noto Sans ${name}`,
  ...others,
  'Arial Unicode MS',
  'DejaVu Sans',
];
const shaped = (name: string, ...others: string[]): Script => ({ fonts: notoFonts(name, ...others), options: `[Script=${name}]` });

const scripts: Record<string, Script> = {
  CJK: {
    fonts: ['Noto Serif CJK SC', 'Noto Sans CJK SC', 'Microsoft YaHei', 'Songti SC', 'MS Mincho', 'Arial Unicode MS'],
    lines: 'ja',
  },
  Hebrew: shaped('Hebrew', 'Times New Roman'),
  Arabic: shaped('Arabic', 'Noto Naskh Arabic', 'Times New Roman'),
  Devanagari: shaped('Devanagari', 'Nirmala UI', 'Kohinoor Devanagari'),
  Bengali: shaped('Bengali', 'Nirmala UI', 'Kohinoor Bangla'),
  Tamil: shaped('Tamil', 'Nirmala UI', 'Tamil MN'),
  Thai: { ...shaped('Thai', 'Tahoma', 'Thonburi'), lines: 'th' },
  Armenian: shaped('Armenian', 'Times New Roman'),
  Georgian: shaped('Georgian', 'Sylfaen'),
};

const cjk = '\\p{Script=Han}\\p{Script=Hiragana}\\p{Script=Katakana}\\p{Script=Hangul}\\u3000-\\u30ff\\uff00-\\uffef';
const runs = Object.keys(scripts).map((name): [string, RegExp] => [
  name,
  new RegExp(name === 'CJK' ? `^[${cjk}]+` : `^\\p{Script=${name}}(?:\\p{Script=${name}}|\\p{M}|\\u200c|\\u200d)*`, 'u'),
]);

/** These have no width; they only change the look of the signs beside them. */
const isSelector = (sign: string) => ['\u200b', '\u200c', '\u200d', '\ufe0e', '\ufe0f'].includes(sign);

/** Letters and signs that the fonts of the project lack, each in the command that finds it a font. */
export function inOtherFonts(text: string): string {
  let written = '';
  for (let rest = text; rest; ) {
    const [name, [run]] = runs
      .map(([script, letters]): [string, string[]] => [script, letters.exec(rest) ?? []])
      .find(([, [found]]) => found) ?? ['', [String.fromCodePoint(rest.codePointAt(0) as number)]];
    if (!isSelector(run)) written += name ? `\\inscript{${name}}{${run}}` : `\\othersign{${run}}`;
    rest = rest.slice(run.length);
  }
  return written;
}

const firstOf = (fonts: string[], use: (font: string) => string): string =>
  fonts.reduceRight((otherwise, font) => `\\IfFontExistsTF{${font}}{${use(font)}}{${otherwise}}`, '');

const signFonts = [
  'Noto Sans Symbols2',
  'Noto Sans Symbols',
  'Segoe UI Symbol',
  'Apple Symbols',
  'Noto Emoji',
  'Segoe UI Emoji',
  'DejaVu Sans',
];

/** What a text needs of all this, for the preamble. */
export function declareScripts(body: string): string {
  const used = Object.entries(scripts).filter(([name]) => body.includes(`\\inscript{${name}}`));
  const declared = used.map(([name, { fonts, lines, options = '' }]) => {
    const breaks = lines ? `\\XeTeXlinebreaklocale "${lines}" \\XeTeXlinebreakskip=0pt plus 0.1em ` : '';
    return `\\newcommand{\\${name}script}{}\n${firstOf(fonts, (font) => `\\newfontfamily\\${name}font{${font}}${options}\\renewcommand{\\${name}script}{${breaks}\\${name}font}`)}`;
  });
  const letters = signFonts.map((_, index) => String.fromCharCode(65 + index));
  return [
    used.length > 0 && `% Letters that the fonts of this project lack.\n${declared.join('\n')}`,
    used.length > 0 && '\\DeclareRobustCommand{\\inscript}[2]{{\\csname #1script\\endcsname #2}}',
    body.includes('\\othersign{') &&
      `% Signs that they lack: the first font that has one prints it.
${signFonts.map((font, index) => `\\newcommand{\\signs${letters[index]}}{}\\IfFontExistsTF{${font}}{\\renewfontfamily\\signs${letters[index]}{${font}}}{}`).join('\n')}
\\DeclareRobustCommand{\\othersign}[1]{{${letters.map((letter) => `\\iffontchar\\font\`#1 \\else\\signs${letter}`).join('')}${'\\fi'.repeat(letters.length)}#1}}`,
    body.includes('\\fromright{') &&
      `% Text that is read from the right.
\\TeXXeTstate=1
\\DeclareRobustCommand{\\fromright}[1]{\\leavevmode\\beginR #1\\endR{}}
\\newcommand{\\rightparagraph}[1]{{\\leftskip=0pt plus 1fil\\parfillskip=0pt #1\\par}}`,
    /\\(inscript|othersign|fromright)\{/.test(body) &&
      '\\pdfstringdefDisableCommands{\\def\\inscript#1#2{#2}\\def\\othersign#1{#1}\\def\\fromright#1{#1}}',
  ]
    .filter(Boolean)
    .join('\n');
}

/** The same text for the properties of a file, where nothing is typeset. */
export const withoutFonts = (escaped: string): string => escaped.replace(/\\(?:inscript\{\w+\}|othersign)\{([^{}]*)\}/g, '$1');
