import type { MmlNode } from '../../typeset/engine';
import { attribute, child, childrenOf } from '../tree';
import { type AsciiData, append, emptyAscii, mapAscii } from './data';
import { FindSymbolToAM } from './lookup';
import { hasMark, setMark } from './marks';
import type { AsciiWriter, Handler } from './visitor';

const bracketed = (content: string | AsciiData, brackets = true) => (brackets ? ['(', content, ')'] : [content]);
const visit = ({ visitNode }: AsciiWriter, node: MmlNode | undefined): AsciiData => (node ? visitNode(node) : emptyAscii());

export const mfrac: Handler = (node, data, visitor) => {
  const part = (index: number) => {
    const side = child(node, index);
    const isRow = side?.kind === 'mrow' && childrenOf(side).length > 1;
    return bracketed(visit(visitor, side), visitor.options.extraBrackets || isRow);
  };
  append(data, ...part(0), '/', ...part(1));
};

/** Whether a script is one operator and nothing else. */
export function hasOnlyOneMoNode(node: MmlNode | undefined): boolean {
  const children = childrenOf(node);
  if (!node || children.length !== 1) return false;
  return node.kind === 'mo' || ((node.kind === 'inferredMrow' || node.kind === 'TeXAtom') && hasOnlyOneMoNode(children[0]));
}

export const msup: Handler = (node, data, visitor) => {
  const script = child(node, 1);
  if (!script) return;
  setMark(script, 'flattenSup', hasOnlyOneMoNode(script));
  const base = visit(visitor, child(node, 0));
  const raised = visitor.visitNode(script);
  append(data, base, '^');
  if (!hasMark(node, 'ignoreBrackets') || raised.ascii) append(data, ...bracketed(raised, visitor.options.extraBrackets));
};

export const msub: Handler = (node, data, visitor) =>
  void append(data, visit(visitor, child(node, 0)), '_', ...bracketed(visit(visitor, child(node, 1)), visitor.options.extraBrackets));

export const msubsup: Handler = (node, data, visitor) => {
  const [base, lower, upper] = [0, 1, 2].map((index) => visit(visitor, child(node, index)));
  // Chemical formulas keep room for scripts that nobody sees.
  if (!lower.ascii && !upper.ascii) append(data, base);
  else append(data, base, '_', ...bracketed(lower), '^', ...bracketed(upper));
};

export const munderover: Handler = (node, data, visitor) => {
  const { extraBrackets } = visitor.options;
  const [base, lower, upper] = [0, 1, 2].map((index) => visit(visitor, child(node, index)));
  append(data, base, '_', ...bracketed(lower, extraBrackets), '^', ...bracketed(upper, extraBrackets));
};

export const mover: Handler = (node, data, visitor) => {
  const over = child(node, 1);
  const [base, accent] = [child(node, 0), over].map((part) => visit(visitor, part));
  if (over?.kind !== 'mo') {
    append(data, base, accent);
    return;
  }
  const name = FindSymbolToAM('mover', accent.ascii, { stretchy: attribute(over, 'stretchy') });
  if (name)
    append(
      data,
      ` ${name}(`,
      mapAscii(base, (text) => text.trim()),
      ')',
    );
  else append(data, base, '^', ...bracketed(accent, visitor.options.extraBrackets));
};

export const munder: Handler = (node, data, visitor) => {
  const under = child(node, 1);
  const [base, script] = [child(node, 0), under].map((part) => visit(visitor, part));
  if (under?.kind !== 'mo') {
    append(data, base, '_', ...bracketed(script, visitor.options.extraBrackets));
    return;
  }
  const name = FindSymbolToAM('munder', script.ascii);
  if (name) append(data, `${name}(`, base, ')');
  else append(data, base, script);
};

export const msqrt: Handler = (node, data, visitor) => void append(data, 'sqrt', visitor.visitAll(node));

export const mroot: Handler = (node, data, visitor) => {
  const part = (index: number) => (child(node, index) ? bracketed(visit(visitor, child(node, index))) : []);
  append(data, 'root', ...part(1), ...part(0));
};
