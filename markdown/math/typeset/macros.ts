/** Operator characters that the typesetting engine has no command for. */
export const operatorCharacters = { varangle: '∢', Perp: '⫫' };

/** A contour integral as one character: larger in a display, upright beside its limits. */
const integral = (codePoint: string) =>
  `{\\mathop{\\vcenter{\\mathchoice{\\huge\\unicode{${codePoint}}\\,}{\\unicode{${codePoint}}}{\\unicode{${codePoint}}}{\\unicode{${codePoint}}}}\\,}\\nolimits}`;

const box = (style: string) => `{\\colorbox{#1}{$${style} #2$}}`;

/** The dialect's own commands: what each stands for, and how many arguments it takes. */
export const macros: Record<string, [expansion: string, args?: number]> = {
  Vmathcal: ['{\\cal #1}', 1],
  Varangle: ['{\\mathop{{<\\!\\!\\!\\!\\!\\small)}\\:}\\nolimits}'],
  longdiv: ['\\enclose{longdiv}{#1}', 1],
  lcm: ['\\enclose{bottom}{\\smash{)}{#1}\\:}', 1],
  oint: [integral('x222E')],
  oiint: [integral('x222F')],
  oiiint: [integral('x2230')],
  ointclockwise: [integral('x2232')],
  ointctrclockwise: [integral('x2233')],
  llbracket: ['{[\\![}'],
  rrbracket: ['{]\\!]}'],
  hhline: ['\\hline \\hline'],
  AA: ['{\\unicode{x212B}}'],
  pounds: ['{\\it\\unicode{xA3}}'],
  highlight: [`\\mathchoice${['\\displaystyle', '\\textstyle', '\\scriptstyle', '\\scriptscriptstyle'].map(box).join('')}`, 2],
};
