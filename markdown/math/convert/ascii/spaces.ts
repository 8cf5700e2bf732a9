import type { MmlNode } from '../../typeset/engine';
import { child, childrenOf, functionApplication, siblingOf, TexClass, textOf } from '../tree';
import { SymbolToAM } from './lookup';
import { hasMark } from './marks';

const isTexAtomOfOperator = (node: MmlNode | undefined) => node?.kind === 'TeXAtom' && node.getProperty('texClass') === TexClass.OP;
const isFirst = (node: MmlNode) => child(node.parent, 0) === node;
const isLast = (node: MmlNode) => childrenOf(node.parent).at(-1) === node;
const firstText = (node: MmlNode | undefined) => textOf(child(node, 0));

/** A name must not run into the one before it. */
export function needFirstSpace(node: MmlNode): boolean {
  if (!node.parent || isFirst(node)) return false;
  const previous = siblingOf(node, -1);
  if (!previous || hasMark(previous, 'hasLastSpace')) return false;
  return (previous.kind === 'mi' || previous.kind === 'mo') && /^\w/.test(firstText(previous));
}

/** A name must not run into what follows it; a fraction after a function gets brackets instead. */
export function needLastSpace(node: MmlNode, isFunction = false): boolean {
  if (!node.parent || node.parent.kind === 'msubsup' || isLast(node)) return false;
  let next = siblingOf(node, 1) as MmlNode;
  let skipped = false;
  if (!child(next, 0)) return false;
  if (firstText(next) === functionApplication && !isLast(next)) {
    next = siblingOf(next, 1) as MmlNode;
    skipped = true;
  }
  if (isTexAtomOfOperator(next)) return true;
  if (isFunction && next.kind === 'mfrac') return false;
  if (next.kind === 'mi' || next.kind === 'mo') {
    const text = firstText(next);
    return text === functionApplication || /^\w/.test(SymbolToAM(next.kind, text));
  }
  return skipped && next.kind !== 'mrow';
}

export const needFirstSpaceBeforeTeXAtom = (atom: MmlNode): boolean =>
  !!atom.parent && !isFirst(atom) && isTexAtomOfOperator(atom) && siblingOf(atom, -1)?.kind === 'mi';

export function needLastSpaceAfterTeXAtom(atom: MmlNode): boolean {
  if (!atom.parent || isLast(atom) || !isTexAtomOfOperator(atom)) return false;
  const next = siblingOf(atom, 1);
  return !!next && (next.kind === 'mi' || next.kind === 'msub');
}
