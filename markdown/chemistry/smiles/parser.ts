import { readAtom } from './atoms';
import { SmilesSyntaxError } from './messages';
import { Reader } from './reader';
import type { RingBondRef, SmilesNode } from './tree';

export interface ParserOptions {
  startRule?: string;
}

/** An atom that may still get something. What hangs on it stands in a fixed order: branches, ring numbers, branches, the next atom. */
interface OpenAtom {
  node: SmilesNode;
  takes: 'ring numbers' | 'the next atom' | 'branches only';
}

function readNode(reader: Reader, branchBond?: string): SmilesNode | null {
  const atom = readAtom(reader);
  if (atom === null) return null;
  const node: SmilesNode = {
    atom,
    isBracket: typeof atom !== 'string',
    branches: [],
    branchCount: 0,
    ringbonds: [],
    ringbondCount: 0,
    bond: '-',
    next: null,
    hasNext: false,
  };
  return branchBond === undefined ? node : { ...node, branchBond };
}

function readRingNumber(reader: Reader): number | null {
  return reader.attempt(() => {
    if (!reader.literal('%')) return reader.digit();
    const tens = reader.number(1);
    const ones = tens && reader.digit();
    return tens === null || ones === null ? null : 10 * tens + ones;
  });
}

function addRingNumber(node: SmilesNode, ringbond: RingBondRef): void {
  if (node.ringbondCount === 0 && node.branchCount > 0) node.branchesBeforeRingbonds = node.branchCount;
  node.ringbondCount = node.ringbonds.push(ringbond);
}

function readBranch(reader: Reader, { node }: OpenAtom): OpenAtom {
  const branch = readNode(reader, reader.bond() || '-');
  if (!branch) throw reader.error();
  node.branchCount = node.branches.push(branch);
  return { node: branch, takes: 'ring numbers' };
}

/**
 * The text has one way to be read, so a failure anywhere is final: nothing is tried twice, however deep the branches lie. They
 * are kept in a list of our own, since a chain can be longer than recursion is deep.
 */
function readMolecule(reader: Reader): SmilesNode {
  const root = readNode(reader);
  if (!root) throw reader.error();
  const waiting: OpenAtom[] = [];
  let atom: OpenAtom = { node: root, takes: 'ring numbers' };
  for (;;) {
    const { node, takes } = atom;
    if (reader.literal('(')) {
      if (node.ringbondCount > 0 && takes === 'ring numbers') atom.takes = 'the next atom';
      waiting.push(atom);
      atom = readBranch(reader, atom);
      continue;
    }
    if (takes !== 'branches only') {
      const bond = reader.bond();
      const id = takes === 'ring numbers' ? readRingNumber(reader) : null;
      if (id !== null) {
        addRingNumber(node, { bond: bond || '-', id });
        continue;
      }
      node.bond = bond || '-';
      node.next = readNode(reader);
      node.hasNext = node.next !== null;
      atom = node.next ? { node: node.next, takes: 'ring numbers' } : { node, takes: 'branches only' };
      if (node.next || bond) continue;
    }
    const owner = waiting.pop();
    if (!(owner ? reader.literal(')') : reader.isAtEnd())) throw reader.error();
    if (!owner) return root;
    atom = owner;
  }
}

const count = (text: string, character: string) => text.split(character).length - 1;

/** Reads one text in SMILES, the line notation of molecules, or throws an error that says what was expected where. */
function parse(text: string, { startRule = 'chain' }: ParserOptions = {}): SmilesNode {
  if (startRule !== 'chain') throw new Error(`Can't start parsing from rule "${startRule}".`);
  if (count(text, '(') !== count(text, ')'))
    throw new SmilesSyntaxError('The number of opening parentheses does not match the number of closing parentheses.', 0);
  return readMolecule(new Reader(text));
}

export const Parser = { parse, SyntaxError: SmilesSyntaxError };
