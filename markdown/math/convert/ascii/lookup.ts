import { type AMsymbol, AMsymbols, type eSymbolType } from './symbols';

type Attributes = Record<string, unknown> | null | undefined;

/** Identifiers and operators share their symbols. */
const family = (kind: string) => (kind === 'mi' ? 'mo' : kind);
const firstOf = (keyOf: (symbol: AMsymbol) => string) => {
  const first = new Map<string, AMsymbol>();
  for (const symbol of AMsymbols) if (!first.has(keyOf(symbol))) first.set(keyOf(symbol), symbol);
  return first;
};
const byOutput = firstOf(({ tag, output }) => `${family(tag)} ${output}`);
const byStretchyOutput = firstOf(({ tag, output, stretchy }) => `${family(tag)} ${output} ${!!stretchy}`);
const byTag = firstOf(({ tag, output }) => `${tag} ${output}`);
const byStyle = firstOf(({ atname, atval }) => `${atname} ${atval}`);

const withoutBlanks = (text: string) => text.replaceAll(' ', '');

/** The AsciiMath of an element's text; the text itself when it has no name of its own. */
export function SymbolToAM(kind: string, text: string, attributes: Attributes = null, styled = false): string {
  const clean = kind === 'mtext' ? text : withoutBlanks(text);
  const explicit = Object.entries(attributes ?? {});
  if (styled) {
    const style = explicit.map(([name, value]) => byStyle.get(`${name} ${value}`)).find(Boolean);
    if (style?.input) return `${style.input}(${clean})`;
  }
  const inputOf = (output: string) => byOutput.get(`${family(kind)} ${output}`)?.input;
  const whole = inputOf(clean);
  if (whole === undefined && explicit.length > 0 && attributes?.stretchy === false)
    return [...clean].map((character) => inputOf(character) ?? character).join(' ');
  return whole ?? clean;
}

/** The AsciiMath name of a text, or "". Something stretched takes the stretchy symbol where there is one. */
export function FindSymbolToAM(kind: string, text: string, attributes: Attributes = null): string {
  const key = `${family(kind)} ${withoutBlanks(text)}`;
  return ((attributes?.stretchy === true && byStretchyOutput.get(`${key} true`)) || byOutput.get(key))?.input ?? '';
}

export const getSymbolType = (tag: string, text: string): eSymbolType | '' => byTag.get(`${tag} ${text}`)?.symbolType ?? '';

export const FindSymbolReplace = (text: string): string => text.replaceAll('\u00a0', ' ');
