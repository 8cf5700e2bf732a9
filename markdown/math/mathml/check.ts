import { mathmlPieces, opaque } from './pieces';

const allowed = new Set(
  (
    'math mrow mi mn mo ms mtext mspace mfrac msqrt mroot msub msup msubsup munder mover munderover mmultiscripts mprescripts none ' +
    'mtable mtr mlabeledtr mtd mstyle merror mpadded mphantom menclose mfenced semantics annotation annotation-xml'
  ).split(' '),
);
const textContainers = new Set(['mi', 'mn', 'mo', 'mtext', 'ms']);
const namespace = 'http://www.w3.org/1998/Math/MathML';

export interface MathMLLimits {
  maxBytes: number;
  maxDepth: number;
  maxNodes: number;
}
const defaultLimits: MathMLLimits = { maxBytes: 1_000_000, maxDepth: 80, maxNodes: 50_000 };

export type MathMLCheck = { ok: true } | { ok: false; reason: string; extra?: string };
const refuse = (reason: string, extra?: string): MathMLCheck => ({ ok: false, reason, ...(extra !== undefined && { extra }) });

/** Whether every opener has a closer behind it. */
function allClosed(text: string, open: string, close: string): boolean {
  for (let start = text.indexOf(open); start >= 0; ) {
    const end = text.indexOf(close, start + open.length);
    if (end < 0) return false;
    start = text.indexOf(open, end + close.length);
  }
  return true;
}

const unsafe: [reason: string, pattern: RegExp][] = [
  ['doctype', /<!DOCTYPE/i],
  ['script', /<script/i],
  ['js_uri', /javascript:/i],
  ['event_attr', /\son[a-z]+\s*=/i],
];

function checkPieces(text: string): MathMLCheck | undefined {
  if (!allClosed(text, '<!--', '-->')) return refuse('unclosed_comment');
  if (!allClosed(text, '<![CDATA[', ']]>')) return refuse('unclosed_cdata');
  if (!allClosed(text, '<?', '?>')) return refuse('unclosed_pi');
  const declaration = text.search(/<![A-Z]/);
  if (declaration >= 0 && !text.includes('>', declaration)) return refuse('unclosed_decl');
  const found = unsafe.find(([, pattern]) => pattern.test(text));
  if (found) return refuse(found[0]);
  const xmlns = text.match(/<math\b[^>]*>/i)?.[0].match(/\sxmlns\s*=\s*"([^"]*)"/i)?.[1];
  return xmlns !== undefined && xmlns !== namespace ? refuse('bad_xmlns', xmlns) : undefined;
}

/** Walks the tags, and checks that they form one formula of known elements. */
function checkElements(text: string, { maxNodes, maxDepth }: MathMLLimits): MathMLCheck {
  const open: string[] = [];
  let nodes = 0;
  let opaqueDepth = 0;
  let rootSeen = false;
  let rootClosed = false;
  for (const [tag, data, end, prefixed, , run] of text.matchAll(mathmlPieces)) {
    const characters = data ?? run;
    if (characters !== undefined) {
      if (opaqueDepth === 0 && characters.trim() && !textContainers.has(open.at(-1) ?? '')) return refuse('text_outside_text_container');
      continue;
    }
    if (!prefixed) continue;
    const name = prefixed.toLowerCase().replace(/^[a-z][\w-]*:/, '');
    const empty = tag.endsWith('/>');
    if (opaque.has(name) && !empty) opaqueDepth = Math.max(opaqueDepth + (end ? -1 : 1), 0);
    if (opaqueDepth === 0 && !allowed.has(name)) return refuse('unknown_tag', name);
    if (end) {
      const last = open.pop();
      if (last !== name) return refuse('mismatch', `${last ?? 'none'}!=${name}`);
      if (name === 'math' && open.length === 0) rootClosed = true;
      continue;
    }
    if (!rootSeen && name !== 'math') return refuse('root_not_math');
    rootSeen = true;
    nodes++;
    if (empty) rootClosed ||= open.length === 0;
    else open.push(name);
    if (nodes > maxNodes) return refuse('too_many_nodes');
    if (open.length > maxDepth) return refuse('too_deep');
  }
  if (!rootSeen) return refuse('no_math');
  return rootClosed && open.length === 0 ? { ok: true } : refuse('unclosed_tags');
}

/** A cheap look at MathML from a document, before the typesetting engine reads it. Only the first formula of the text counts. */
export function validateMathMLShallow(text: unknown, limits: Partial<MathMLLimits> = {}): MathMLCheck {
  const all = { ...defaultLimits, ...limits };
  if (typeof text !== 'string' || !text) return refuse('empty');
  if (text.length > all.maxBytes) return refuse('too_large');
  const start = text.indexOf('<math');
  if (start < 0) return refuse('no_math');
  const end = text.indexOf('</math>', start);
  if (end < 0) return refuse('unclosed_math');
  const formula = text.slice(start, end + '</math>'.length);
  return checkPieces(formula) ?? checkElements(formula, all);
}
