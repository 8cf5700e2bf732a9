/** Writes LaTeX by anybody in the few signs of `signs.ts`, always in the same way: \frac12 becomes \frac{1}{2}. */
import { functions, shapes } from '../signs';

const signs = new Set(shapes.flatMap(({ readings }) => readings.map(({ tex }) => tex)));
for (const tex of ['.', ',', "'", '\\dots', '\\cdot', ...functions.map((name) => `\\${name}`)]) signs.add(tex);

/** Our sign, then other commands for it, or for one that looks like it. */
const synonyms = new Map(
  String.raw`
\leq              \le \leqslant \leqq
\geq              \ge \geqslant \geqq
\neq              \ne
<                 \lt
>                 \gt
=                 \colonequals
-                 −
\to               \rightarrow \longrightarrow
\Rightarrow       \implies \Longrightarrow
\Leftrightarrow   \iff \Longleftrightarrow
\mapsto           \longmapsto
\sim              \thicksim
\wedge            \land
|                 \vert \mid \lvert \rvert
\{                \lbrace
\}                \rbrace
[                 \lbrack
]                 \rbrack
'                 \prime
\dots             \ldots \cdots \dotsc \dotsb \dotsm \dotsi \dotso
\infty            \infin
\emptyset         \varnothing
\varepsilon       \epsilon
\varphi           \phi
\theta            \vartheta
\hbar             \hslash
l                 \ell
d                 \dif \diff \dd
\frac             \dfrac \tfrac \cfrac
\tan              \tg
\cot              \ctg
\arctan           \arctg
\log              \lg
\mathbb{R}        \R \RR
\mathbb{N}        \N \NN
\mathbb{C}        \C \CC
\mathbb{Z}        \Z \ZZ
\mathbb{Q}        \Q \QQ
`
    .trim()
    .split('\n')
    .flatMap((line) => {
      const [ours, ...others] = line.split(/\s+/);
      return others.map((other) => [other, ours] as const);
    }),
);

/** Commands for sizes, fonts, accents and room: a pen writes the same signs without them. */
const silent = new Set(
  String.raw`
~ \, \; \: \! \> \enspace \thinspace \negthinspace \hfill \hfil \break \allowbreak \strut \mathstrut \noindent
\left \right \middle \big \Big \bigg \Bigg \bigl \bigr \Bigl \Bigr \biggl \biggr \Biggl \Biggr \bigm \Bigm \large
\boldsymbol \bm \pmb \boldmath \unboldmath \mathbf \mathrm \mathit \mathsf \mathcal \mathscr \mathfrak \mathnormal \mathtt
\rm \bf \it \sf \cal \displaystyle \textstyle \scriptstyle \limits \nolimits \mathop \mathrel \mathbin \mathord
\hat \bar \vec \tilde \dot \ddot \widehat \widetilde \overline \underline \overrightarrow
\relax \ensuremath \notag \nonumber
`
    .trim()
    .split(/\s+/),
);

/** Upright letters may be a function, or signs like the d of dx. With a word, the formula is left out. */
function upright(command: string, words: string): string {
  if (functions.includes(words)) return `\\${words} `;
  const isWord = /^(?:math|rm)/.test(command) ? /[a-z]{3}/ : /../;
  return isWord.test(words) ? '\\word ' : `{${words}}`;
}

/** Changes what is simpler to change in the text than sign by sign. */
const prepared = (latex: string) =>
  latex
    .replace(/\\(?:label|tag|eqref|color|[vh]space|[vh]?phantom)\*?\s*\{[^{}]*\}/g, ' ')
    .replace(/\\(?:left|right)\s*\.|\\ /g, ' ')
    .replace(/\\(text\w*|[mh]box|operatorname|mathrm|mathop|rm)\*?\s*\{([^{}]*)\}/g, (_, command, words) => upright(command, words.trim()))
    .replace(/(?<![a-zA-Z\\])(sin|cos|tan|log|ln|exp|lim)(?![a-zA-Z])/g, '\\$1 ')
    .replace(/\\(?:mathbb|Bbb)\s*(?:\{\s*(\w)\s*\}|(\w))/g, '\\mathbb{$1$2}')
    .replace(/\\ce\s*\{(\w+)\}/g, (_, molecule) => molecule.replace(/(?<=[a-zA-Z])\d+/g, '_{$&}'))
    .replace(/\\iint(?![a-zA-Z])/g, '\\int\\int ')
    .replace(/\.\s*\.\s*\./g, '\\dots ');

/** Returns nothing for a formula with other signs, or one that isn't whole. */
function inOurSigns(latex: string): string | undefined {
  const tokens = (prepared(latex).match(/\\mathbb\{\w\}|\\[a-zA-Z]+|\\.|\S/g) ?? [])
    .filter((token) => !silent.has(token))
    .map((token) => synonyms.get(token) ?? token);
  let at = 0;
  let isWhole = true;
  const result = row();
  return isWhole ? result : undefined;

  function row(end?: string): string {
    let tex = '';
    let numerator: string | undefined;
    while (at < tokens.length && tokens[at] !== end) {
      if (tokens[at] === '\\over') {
        at++;
        numerator = tex;
        tex = '';
      } else tex = joined(tex, withScripts());
    }
    if (end && at === tokens.length) isWhole = false;
    at++;
    return numerator === undefined ? tex : `\\frac{${filled(numerator)}}{${filled(tex)}}`;
  }

  function withScripts(): string {
    const base = part();
    let up = '';
    let down = '';
    while (base && ['^', '_', "'"].includes(tokens[at])) {
      const script = tokens[at++];
      if (script === '_') down = joined(down, filled(part()));
      else up = joined(up, script === "'" ? script : filled(part()));
    }
    return base + (down && `_{${down}}`) + (/^'*$/.test(up) ? up : `^{${up}}`);
  }

  function filled(tex: string): string {
    if (!tex) isWhole = false;
    return tex;
  }

  function part(): string {
    const token = tokens[at++];
    if (token === '{') return row('}');
    if (token === '\\frac') return `\\frac{${filled(part())}}{${filled(part())}}`;
    if (token === '\\sqrt') {
      if (tokens[at] !== '[') return `\\sqrt{${filled(part())}}`;
      at++;
      return `\\sqrt[${filled(row(']'))}]{${filled(part())}}`;
    }
    if (!signs.has(token)) isWhole = false;
    return token ?? '';
  }
}

/** A command needs a blank before a letter. */
const joined = (before: string, after: string) => before + (/\\[a-zA-Z]+$/.test(before) && /^[a-zA-Z]/.test(after) ? ' ' : '') + after;

const words = /dim|new|gcd|ker|deg|arg|mod|len|ref|[vV]ar|Hom|End|Aut|Gal|^(?:is|in|id|wt|cm)$/;

/** Tells words and names in programs from letters that are multiplied, like abc. */
function isWord(letters: string): boolean {
  const isAlphabetical = [...letters].sort().join('') === letters;
  return letters.length > 6 || (letters.length > 3 && /[aeiou]/i.test(letters) && !isAlphabetical) || words.test(letters);
}

function isBalanced(signs: string): boolean {
  let open = 0;
  for (const sign of signs) {
    if ('(['.includes(sign)) open++;
    if (')]'.includes(sign)) open--;
    if (open < 0) return false;
  }
  return open === 0;
}

function isFormula(tex: string): boolean {
  const withoutCommands = tex.replace(/\\(?:mathbb\{\w\}|[a-zA-Z]+ ?|.)/g, '#');
  const size = withoutCommands.replace(/[{}^_]/g, '').length;
  if (size < 2 || size > 45 || /^[_^']|==|,,|\+\+|--|\d(?:pt|cm|mm|in|em)(?![a-z])/.test(tex)) return false;
  return isBalanced(withoutCommands) && !withoutCommands.match(/[a-zA-Z]{2,}/g)?.some(isWord);
}

const severalLines = /\\(?:begin|end)\{(?:aligned|split|gathered|align\*?|array)\}(?:\[\w\])?(?:\{[^{}]*\})?/g;
const betweenLines = /\\\\(?:\[[^\]]*\])?|\\(?:cr|newline|q?quad)(?![a-zA-Z])|\n\s*\n/;
/** Formulas in a text often go on from a line before, or end its sentence. */
const looseEnds =
  /^(?:[.,=<>]|\\(?:leq|geq|neq|approx|equiv|sim|to|Rightarrow|Leftrightarrow|subset|subseteq|in)(?![a-zA-Z]) ?)+|(?:[.,=+-]|\\(?:cdot|times|leq|geq|Rightarrow|Leftrightarrow))+$/g;

/** Returns the lines of a formula that the reader of drawn formulas could read. */
export function plainFormulas(latex: string): string[] {
  const text = latex.replace(/(?<!\\)&/g, ' ').replace(severalLines, '\\\\');
  if (/\\begin|matrix|cases|\\substack/.test(text)) return [];
  return text
    .split(betweenLines)
    .map((line) => inOurSigns(line)?.replace(looseEnds, '') ?? '')
    .filter(isFormula);
}
