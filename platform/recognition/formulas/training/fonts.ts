const article = (packages: string) => `\\documentclass{article}${packages}\\providecommand\\symbfit[1]{}`;
const ams = '\\usepackage{amsmath,amssymb}';
const openType = (font: string) =>
  article(`\\usepackage{amsmath}\\usepackage[mathrm=sym,mathbf=sym]{unicode-math}\\setmathfont{${font}.otf}`);
/** Word processors and browsers set letters in the font of the text around them, and the other signs in one for formulas. */
function textFont(font: string, others = 'XITSMath-Regular', greek = ',greek,Greek'): string {
  const upright = `\\setmathfont[range={\\mathup/{num,latin,Latin${greek}}}]{${font}}`;
  return `${openType(others)}${upright}\\setmathfont[range={\\mathit/{latin,Latin${greek}}}]{${font} Italic}`;
}

/** What formulas are set in, and how often they are drawn. `undefined` is the engine's own font. */
export const fonts: { share: number; preamble?: string }[] = [
  { share: 22, preamble: article(ams) },
  { share: 14 },
  { share: 5, preamble: article(`${ams}\\usepackage{lmodern}`) },
  { share: 5, preamble: article(`${ams}\\usepackage{mathptmx}`) },
  { share: 4, preamble: article(`${ams}\\usepackage{newtxtext,newtxmath}`) },
  { share: 4, preamble: article(`${ams}\\usepackage{newpxtext,newpxmath}`) },
  { share: 3, preamble: article(`${ams}\\usepackage{mathpazo}`) },
  { share: 4, preamble: '\\documentclass{beamer}\\usepackage{amsmath,amssymb}\\providecommand\\symbfit[1]{}' },
  { share: 2, preamble: article(`${ams}\\usepackage{fourier}`) },
  { share: 2, preamble: article(`${ams}\\usepackage{kpfonts}`) },
  { share: 2, preamble: article(`${ams}\\usepackage{stix}`) },
  { share: 1, preamble: article(`${ams}\\usepackage{euler}`) },
  { share: 1, preamble: article(`${ams}\\usepackage{arev}`) },
  { share: 2, preamble: article(`${ams}\\usepackage[charter]{mathdesign}`) },
  { share: 1, preamble: article(`${ams}\\usepackage{cmbright}`) },
  { share: 1, preamble: article(`${ams}\\usepackage{libertine}\\usepackage[libertine]{newtxmath}`) },
  { share: 4, preamble: textFont('Caladea', 'XITSMath-Regular', '') },
  { share: 3, preamble: textFont('Liberation Serif', 'STIXTwoMath-Regular') },
  { share: 2, preamble: textFont('Liberation Sans', 'texgyredejavu-math') },
  { share: 1, preamble: textFont('Carlito', 'FiraMath-Regular') },
  { share: 1, preamble: textFont('DejaVu Serif', 'texgyredejavu-math') },
  { share: 1, preamble: textFont('Noto Serif', 'STIXTwoMath-Regular') },
  { share: 1, preamble: textFont('Gentium Plus', 'Asana-Math') },
  ...[
    'latinmodern-math',
    'texgyrepagella-math',
    'texgyretermes-math',
    'texgyreschola-math',
    'texgyrebonum-math',
    'texgyredejavu-math',
    'XITSMath-Regular',
    'STIXTwoMath-Regular',
    'Asana-Math',
    'LibertinusMath-Regular',
    'XCharter-Math',
    'Erewhon-Math',
    'FiraMath-Regular',
    'Garamond-Math',
    'KpMath-Regular',
    'NewCMMath-Regular',
    'GFSNeohellenicMath',
  ].map((font) => ({ share: 1.5, preamble: openType(font) })),
];
