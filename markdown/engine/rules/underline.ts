import { type InlineRule, type InlineState, optionsOf, type RenderRule, type Token } from '../framework';
import { findEndMarker } from '../scan/braces';
import { parseContent, renderInlineContent } from './text-commands-content';

const dots = (size: string, radius: number) =>
  `background-position: bottom; background-size: ${size}; background-repeat: repeat-x; background-image: radial-gradient(circle, currentcolor ${radius}px, transparent 1px);`;
/** The line of each kind, and how far one drawn around it moves down. */
const kinds: Record<string, { line: string; step: number }> = {
  underline: { line: 'border-bottom: 1px solid;', step: 3 },
  uuline: { line: 'border-bottom: 1px solid;', step: 6 },
  uwave: { line: '', step: 0 },
  dashuline: { line: dots('12px 1px', 3), step: 4 },
  dotuline: { line: dots('10px 2px', 1), step: 5 },
};
const command = /^\\(underline|uline|uuline|uwave|dashuline|dotuline|sout|xout)[ \t\n]*/;

/** Reads a command with its group and pushes its three tokens. They share the fields that `describe` finds for the children. */
function readLine(state: InlineState, silent: boolean, isOut: boolean, describe: (kind: string, children: Token[]) => object): boolean {
  const { src, pos } = state;
  if (src[pos] !== '\\') return false;
  const match = command.exec(src.slice(pos));
  if (!match || match[1].endsWith('out') !== isOut) return false;
  const group = findEndMarker(src, pos + match[0].length);
  if (!group.res || group.content === undefined) return false;
  const nextPos = group.nextPos as number;
  if (silent) {
    state.pos = nextPos;
    return true;
  }
  const kind = match[1] === 'uline' ? 'underline' : match[1];
  const type = isOut ? 'out' : 'underline';
  const start = pos + match[0].length + 1;
  const children = parseContent(state, group.content.trim());
  const fields = { underlineType: kind, ...describe(kind, children) };
  const open: Token = state.push(`${type}_open`, '', 0);
  Object.assign(open, fields, { inlinePos: { start: pos, end: start }, nextPos: start, latex: match[1] });
  const text: Token = state.push(type, '', 0);
  Object.assign(text, fields, { content: group.content, children, inlinePos: { start, end: nextPos - 1 }, nextPos: nextPos - 1 });
  Object.assign(state.push(`${type}_close`, '', 0), fields);
  for (const token of optionsOf(state.md).forDocx ? [open, text] : [open]) {
    if (!isOut) token.attrSet('data-underline-level', String(token.underlineLevel));
    token.attrSet(isOut ? 'data-out-type' : 'data-underline-type', kind);
  }
  state.pos = nextPos;
  return true;
}

/** A line around lines is drawn below the deepest of them. */
export const textUnderline: InlineRule = (state, silent) =>
  readLine(state, silent, false, (kind, children) => {
    const inner = children.filter(({ type }) => type === 'underline');
    if (inner.length === 0) return { underlineLevel: 1, underlinePadding: kind === 'uuline' ? 3 : 0, isSubUnderline: false };
    for (const token of children) if (/^underline_(?:open|close)$/.test(token.type)) token.isSubUnderline = true;
    const deepest = inner.reduce((a, b) => (b.underlineLevel > a.underlineLevel ? b : a));
    const underlinePadding = deepest.underlinePadding + kinds[kind].step;
    return { underlineLevel: deepest.underlineLevel + 1, underlinePadding, isSubUnderline: false };
  });

export const textOut: InlineRule = (state, silent) => readLine(state, silent, true, () => ({}));

// From the third line on the text needs more height.
const lineHeight = (level: number) => `${28 + 4 * (level - 2) + 1}px`;

function openingSpan(kind: string, level: number, padding: number): string {
  const style =
    kind === 'uwave'
      ? 'text-decoration: underline; text-decoration-style: wavy;'
      : kinds[kind].line +
        (level === 1 && !/^d/.test(kind) ? 'background-position: 0 -1px;' : '') +
        (level >= 2 ? `padding-bottom: ${padding}px;` : '') +
        (level >= 3 ? `line-height: ${lineHeight(level)};` : '');
  return `<span data-underline-level="${level}" data-underline-type="${kind}" style="${style}">`;
}

const renderUnderlineOpen: RenderRule = (tokens, index) => {
  const { underlineType: kind, underlineLevel: level, underlinePadding: padding } = tokens[index];
  if (kind !== 'uuline') return openingSpan(kind, level, padding);
  return openingSpan(kind, level + 1, padding) + openingSpan(kind, level, padding > 3 ? padding - 3 : padding);
};

const renderUnderlineClose: RenderRule = (tokens, index) => {
  const { underlineType, underlineLevel, isSubUnderline } = tokens[index];
  const close = underlineType === 'uuline' ? '</span></span>' : '</span>';
  if (isSubUnderline || underlineLevel < 3) return close;
  return `${close}<span style="height: ${lineHeight(underlineLevel)}; display: inline-block;">&#8203;</span>`;
};

const outStyles: Record<string, string> = {
  xout: 'background: repeating-linear-gradient(-60deg, currentcolor, currentcolor, transparent 1px, transparent 6px);',
  sout: 'text-decoration: line-through; text-decoration-thickness: from-font;',
};
const renderContent: RenderRule = (tokens, index, options, env, renderer) => renderInlineContent(tokens[index], options, env, renderer);

export const underlineRenderers: Record<string, RenderRule> = {
  underline_open: renderUnderlineOpen,
  underline: renderContent,
  underline_close: renderUnderlineClose,
  out_open: (tokens, index) => `<span data-out-type="${tokens[index].underlineType}" style="${outStyles[tokens[index].underlineType]}">`,
  out: renderContent,
  out_close: () => '</span>',
};
