import type { MmlNode } from '../../typeset/engine';
import { childrenOf, nodeText } from '../tree';
import { getSymbolType } from './lookup';
import { eSymbolType } from './symbols';
import type { AsciiWriter } from './visitor';

/** A cell read as one line of arithmetic written from top to bottom. */
export interface VerticalMathInfo {
  collChildrenCanBeVerticalMath: boolean;
  startedFromMathOperation: boolean;
  mmlCollVerticalMath: string;
  mathOperation: string;
}

const isRow = (node: MmlNode | undefined) => !!node && (node.kind === 'inferredMrow' || node.kind === 'TeXAtom');
const compares: (string | undefined)[] = [eSymbolType.logical, eSymbolType.relation, eSymbolType.arrow];
const operations = ['+', '-', '−', '×', '÷'];

export function unwrapSingleRow(node: MmlNode): MmlNode {
  const children = childrenOf(node);
  return children.length === 1 && isRow(children[0]) ? unwrapSingleRow(children[0]) : node;
}

export function collectVerticalMath(visitor: AsciiWriter, node: MmlNode, rowIndex: number): VerticalMathInfo {
  const info = { collChildrenCanBeVerticalMath: true, startedFromMathOperation: false, mmlCollVerticalMath: '', mathOperation: '' };
  childrenOf(unwrapSingleRow(node)).forEach((part, place) => {
    if (isRow(part)) {
      const inner = collectVerticalMath(visitor, part, rowIndex);
      info.collChildrenCanBeVerticalMath &&= inner.collChildrenCanBeVerticalMath;
      info.startedFromMathOperation ||= inner.startedFromMathOperation;
      info.mathOperation = inner.mathOperation || info.mathOperation;
      info.mmlCollVerticalMath += inner.mmlCollVerticalMath;
      return;
    }
    const text = nodeText(part);
    const { ascii } = visitor.visitNode(part);
    if (part.kind === 'mo' && compares.includes(getSymbolType('mo', text))) info.collChildrenCanBeVerticalMath = false;
    if (part.kind === 'mstyle') return;
    if (place === 0 && part.kind === 'mo' && rowIndex > 0 && operations.includes(text)) {
      info.mathOperation = ascii;
      info.startedFromMathOperation = true;
    }
    info.mmlCollVerticalMath += ascii === '","' ? ',' : ascii;
  });
  return info;
}

/** Puts the operation of a row in front of the rows above it that have none: several numbers are added under one sign. */
export function carryOperations(rows: { mmlRowVerticalMath: string; mathOperation: string }[]): void {
  if (rows.length <= 2) return;
  let carried = '';
  for (const row of rows.slice(1).reverse()) {
    if (row.mathOperation) carried = row.mathOperation;
    else row.mmlRowVerticalMath = carried + row.mmlRowVerticalMath;
  }
}
