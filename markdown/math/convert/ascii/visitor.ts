import type { MmlNode } from '../../typeset/engine';
import { childrenOf, getAttributes, textOf } from '../tree';
import { type AsciiData, append, emptyAscii } from './data';
import { hasMark, setMark } from './marks';
import type { OptionAscii } from './options';
import { inferredMrow, mfenced, mrow, TeXAtom } from './rows';
import { mfrac, mmultiscripts, mover, mroot, msqrt, msub, msubsup, msup, munder, munderover } from './scripts';
import { mtable, mtr } from './tables';
import { menclose, mi, mo, mpadded, mspace, mtext } from './tokens';

/** What a handler may ask of the visitor that called it. */
export interface AsciiWriter {
  options: OptionAscii;
  visitNode: (node: MmlNode) => AsciiData;
  /** The children of a node, one after another. */
  visitAll: (node: MmlNode) => AsciiData;
}
/** Writes a node into the data. What it wrote before a failure stays. */
export type Handler = (node: MmlNode, data: AsciiData, visitor: AsciiWriter) => void;

const annotation: Handler = (node, data, visitor) => {
  const attributes = Object.entries(getAttributes(node)).map(([name, value]) => ` ${name}="${value}"`);
  append(data, `<annotation${attributes.join('')}>`, visitor.visitAll(node), '</annotation>');
};

const handlers: Partial<Record<string, Handler>> = {
  ...{ mi, mo, mn: mo, mfrac, msup, msub, msubsup, msqrt, mover, munder, munderover, mmultiscripts, mspace, mtext, mtable, mrow, mtr },
  ...{ mpadded, mroot, menclose, mfenced, inferredMrow, TeXAtom, annotation },
  // What nobody sees is not part of the formula: chemical formulas are full of it.
  mphantom: () => {},
  text: (node, data) => void append(data, textOf(node)),
};
const handleAll: Handler = (node, data, visitor) => void append(data, visitor.visitAll(node));

/** Under which name a failure is logged, where it isn't the node's kind. */
const logNames: Partial<Record<string, string>> = {
  ...{ mn: 'mo', text: 'visitTextNode', TeXAtom: 'visitTeXAtomNode', annotation: 'visitAnnotationNode' },
};

/** Writes the tree of one formula as AsciiMath. */
export class SerializedAsciiVisitor implements AsciiWriter {
  private readonly tables = new Map<MmlNode, AsciiData>();

  constructor(readonly options: OptionAscii) {}

  visitTree = (root: MmlNode): AsciiData => this.visitNode(root);

  visitAll = (node: MmlNode): AsciiData => append(emptyAscii(), ...childrenOf(node).map(this.visitNode));

  visitNode = (node: MmlNode): AsciiData => {
    if (hasMark(node, 'flattenSup')) for (const child of childrenOf(node)) setMark(child, 'flattenSup', true);
    // A cell is read twice when it may be arithmetic. Tables inside tables would double the work at every level.
    if (node.kind !== 'mtable') return this.handle(node);
    const known = this.tables.get(node) ?? this.handle(node);
    this.tables.set(node, known);
    return known;
  };

  private handle(node: MmlNode): AsciiData {
    const data = emptyAscii();
    const handler = handlers[node.kind];
    try {
      (handler ?? handleAll)(node, data, this);
    } catch (error) {
      const name = handler ? (logNames[node.kind] ?? node.kind) : 'handleAll';
      if (node.kind !== 'inferredMrow') console.error(`mml => ${name} =>`, error);
    }
    return data;
  }
}
