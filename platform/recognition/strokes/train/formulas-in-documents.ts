/**
 * Prints the formulas in folders full of documentation, a line for each, for `count-usual.ts`. From the root:
 * tsx -C kivo-source platform/recognition/strokes/train/formulas-in-documents.ts pari-doc gap-doc > documents.txt
 * A Debian package becomes such a folder with `apt-get download pari-doc` and `dpkg -x pari-doc_*.deb pari-doc`.
 * With AS_WRITTEN=1 the formulas keep their fonts, accents and matrices, for the reader of printed ones.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { gunzipSync } from 'node:zlib';
import { plainFormulas } from './plain-formulas';

/** So that no folder outweighs all others, formulas are left out evenly from one with more. */
const mostOfFolder = 9000;

/** Returns a formula on one line, or nothing if it holds text, belongs to a definition or isn't whole. */
function asWritten(latex: string): string[] {
  const line = latex
    .replace(/\\(?:label|tag|eqref|ref)\*?\s*\{[^{}]*\}|\\(?:nonumber|notag)(?![a-zA-Z])/g, '')
    .replace(/\s+/g, ' ')
    .trim();
  const depth = [...line.replace(/\\[{}]/g, '')].reduce(
    (sum, sign) => (sum < 0 ? sum : sum + Number(sign === '{') - Number(sign === '}')),
    0,
  );
  const isPlain = !/[#"@$%]|\\(?:verb|index|cite|def|newcommand|parbox|includegraphics|hline|multicolumn|item|par)(?![a-zA-Z])/.test(line);
  const isAligned = /(?<!\\)&|\\\\/.test(line) && !/\\begin/.test(line);
  return depth === 0 && isPlain && line.length > 2 && line.length < 300 ? [isAligned ? `\\begin{aligned}${line}\\end{aligned}` : line] : [];
}
const written = process.env.AS_WRITTEN ? asWritten : plainFormulas;

const environments = '(?:equation|align|gather|eqnarray|multline|displaymath|flalign|alignat|math)\\*?';
const inTex = [
  new RegExp(`\\\\begin\\{${environments}\\}(?:\\{\\d\\})?([\\s\\S]{1,3000}?)\\\\end\\{${environments}\\}`, 'g'),
  /(?<!\\)\\\[([\s\S]{1,2000}?)\\\]/g,
  /(?<!\\)\\\(([\s\S]{1,600}?)\\\)/g,
  /(?<!\\)(?:\$\$([^$]{1,2000})\$\$|\$([^$\n]{1,400}(?:\n[^$\n]+)?)\$)/g,
  /(\\ce\{\w{2,12}\})/g,
];

interface Kind {
  files: RegExp;
  /** Takes out what would stand in the way. */
  tidied?: (text: string) => string;
  /** What a group of them matches is a formula. */
  formulas: RegExp[];
}

const kinds: Kind[] = [
  {
    files: /\.html?$/,
    tidied: (text) => text.replace(/<(?!img)[^>]*>/g, ''),
    formulas: [
      /\\\((.{1,600}?)\\\)|\\\[([\s\S]{1,2000}?)\\\]/g,
      /<img class="(?:math|formula\w*)"[^>]*alt="(?:\$+|\\\[)?([^"]+?)(?:\$+|\\\])?"/g,
    ],
  },
  {
    files: /\.(?:rst|txt)$/,
    tidied: (text) => text.replace(/^\s+:(?:label|nowrap|name|class):.*$/gm, ''),
    formulas: [/:math:`([^`]+)`/g, /\.\. math::(.*(?:\n(?:[ \t]+.*)?)*)/g],
  },
  { files: /\.R?md$/, formulas: [...inTex, /```math\n([\s\S]*?)\n```/g, / raw="([^"]+)"/g] },
  {
    files: /\.ipynb$/,
    tidied: (text) => text.replace(/\\n/g, '\n').replace(/\\([\\"])/g, '$1'),
    formulas: inTex,
  },
  { files: /\.(?:tex|ltx|dtx|Rnw)$/, tidied: (text) => text.replace(/(?<!\\)%.*$/gm, ''), formulas: inTex },
];

const entities = { '&lt;': '<', '&gt;': '>', '&#39;': "'", '&#x27;': "'", '&quot;': '"', '&nbsp;': ' ', '&amp;': '&' };

function formulasIn(path: string): string[] {
  const kind = kinds.find(({ files }) => files.test(path.replace(/\.gz$/, '')));
  if (!kind) return [];
  const bytes = readFileSync(path);
  const text = (path.endsWith('.gz') ? gunzipSync(bytes) : bytes).toString();
  const tidied = kind.tidied?.(text) ?? text;
  return kind.formulas
    .flatMap((formula) => [...tidied.matchAll(formula)])
    .map(([, ...groups]) => Object.entries(entities).reduce((latex, [entity, sign]) => latex.replaceAll(entity, sign), groups.join('')))
    .flatMap(written);
}

const found = new Set<string>();
for (const folder of process.argv.slice(2)) {
  const files = readdirSync(folder, { recursive: true, withFileTypes: true }).filter((entry) => entry.isFile());
  const paths = files.map(({ parentPath, name }) => join(parentPath, name)).sort();
  const fresh = [...new Set(paths.flatMap(formulasIn))].filter((formula) => !found.has(formula));
  const step = Math.max(1, fresh.length / mostOfFolder);
  for (let at = 0; at < fresh.length; at += step) found.add(fresh[Math.floor(at)]);
}
console.log([...found].join('\n'));
