import type { MmlNode } from '../../typeset/engine';
import { attribute, child, childrenOf, notationHas, TexClass } from '../tree';
import { type AsciiData, append, emptyAscii, mapAscii } from './data';
import { hasMark } from './marks';
import { needFirstSpaceBeforeTeXAtom, needLastSpaceAfterTeXAtom } from './spaces';
import { regExpIsFunction } from './symbols';
import type { AsciiWriter, Handler } from './visitor';

/** The name that a piece of a formula begins with: the base of a script, or an identifier itself. */
export function getFunctionNameFromAscii(ascii: string, node: MmlNode): string {
  const text = ascii.trim();
  if (node.isKind('mi')) return text;
  if (node.isKind('msub') || node.isKind('msubsup')) return text.split('_')[0].trim();
  return node.isKind('msup') ? text.split('^')[0].trim() : '';
}

/** Writes a row. A fraction that is a function's argument gets brackets, which hold what follows up to the next operator. */
function appendRow(data: AsciiData, row: MmlNode, visitor: AsciiWriter): void {
  const inferred = row.isKind('inferredMrow');
  const written = inferred ? data : emptyAscii();
  let open = false;
  childrenOf(row).forEach((part, i) => {
    const content = visitor.visitNode(part);
    if (open) {
      const name = getFunctionNameFromAscii(content.ascii, part);
      if (!name || regExpIsFunction.test(name)) {
        append(written, ')');
        open = false;
      }
    }
    const before = written.ascii.trim();
    if (part.isKind('mfrac') && before) {
      const previous = child(row, i - 1);
      const isArgument =
        (inferred && hasMark(previous, 'isFunction')) ||
        regExpIsFunction.test(before) ||
        (!!previous?.isKind('mo') && previous.texClass === TexClass.NONE);
      if (isArgument) {
        append(written, '(');
        open = true;
      }
    }
    // Scripts in front of a letter stand at nothing, and would go to an operator before them.
    if (/^[_^]/.test(content.ascii) && !/[\p{L}\p{N})\]}"]$/u.test(before)) append(written, '{::}');
    append(written, content);
  });
  if (open) append(written, ')');
  if (!inferred) append(data, written);
}

const scripts = ['msup', 'msub', 'msubsup', 'mover', 'munder', 'munderover'];
const holders = ['math', 'mstyle', 'mtable', 'mtr', 'mtd', 'menclose'];

/** Whether a row needs brackets to stay together in AsciiMath. */
export function needsGrouping(row: MmlNode, extraBrackets = false): boolean {
  const { parent } = row;
  if (!parent || holders.includes(parent.kind)) return false;
  if (!parent.parent) return false;
  if (extraBrackets && scripts.includes(parent.parent.kind)) return false;
  if (parent.isKind('TeXAtom') && parent.parent.isKind('inferredMrow')) return false;
  const children = childrenOf(row);
  // Around \middle the engine leaves groups that hold nothing.
  if (children.length === 0 && parent.isKind('TeXAtom')) return false;
  if (children.length === 1 && (childrenOf(children[0]).length === 1 || children[0].isKind('mtext'))) return false;
  return !(row.getProperty('open') === '(' && row.getProperty('close') === ')');
}

/** The attributes that a whole row shares, when it is in one style. */
export function needsGroupingStyle(row: MmlNode): Record<string, unknown> | undefined {
  const [first, ...others] = childrenOf(row);
  if (others.length === 0 || first.attributes?.getExplicit('mathvariant') === undefined) return undefined;
  const variant = attribute(first, 'mathvariant');
  return others.every((other) => attribute(other, 'mathvariant') === variant)
    ? (first.attributes.getAllAttributes() as Record<string, unknown>)
    : undefined;
}

/** A long division, or a common multiple: the number before the enclosure divides or is divided. */
function appendDivision(data: AsciiData, row: MmlNode, visitor: AsciiWriter): boolean {
  const children = childrenOf(row);
  const place = children.findIndex((part) => part.isKind('menclose'));
  const enclosure = children[place];
  if (!enclosure) return false;
  const isFrame = attribute(enclosure, 'isFrame') === true || !!child(child(enclosure, 0), 0)?.isKind('mtable');
  const isLong = notationHas(enclosure, 'longdiv');
  if (!isLong && (isFrame || !notationHas(enclosure, 'bottom'))) return false;
  const before = append(emptyAscii(), ...children.slice(0, place).map(visitor.visitNode));
  const inside = visitor.visitNode(enclosure);
  append(data, '((', isLong ? inside : before, ')/(', isLong ? before : inside, '))');
  append(data, ...children.slice(place + 1).map(visitor.visitNode));
  return true;
}

export const inferredMrow: Handler = (row, data, visitor) => {
  if (appendDivision(data, row, visitor)) return;
  const { parent } = row;
  const grouping = needsGrouping(row, visitor.options.extraBrackets) && !needsGroupingStyle(row);
  const children = childrenOf(row);
  const wrap =
    !!parent?.isKind('TeXAtom') && !!parent.Parent?.isKind('mtd') && children.length > 1 && children.some((part) => part.isKind('msub'));
  if (wrap) append(data, '{:');
  if (grouping) append(data, '(');
  appendRow(data, row, visitor);
  if (grouping) append(data, ')');
  if (wrap) append(data, ':}');
};

export const mrow: Handler = (row, data, visitor) => {
  const content = emptyAscii();
  appendRow(content, row, visitor);
  const inner = row.getProperty('texClass') === TexClass.INNER && !!row.parent?.isKind('inferredMrow') && !hasMark(row, 'isVerticalMath');
  append(data, inner && row.getProperty('open') === '' ? '{:' : '', content, inner && row.getProperty('close') === '' ? ':}' : '');
};

export const TeXAtom: Handler = (atom, data, visitor) => {
  if (needFirstSpaceBeforeTeXAtom(atom)) append(data, ' ');
  append(
    data,
    mapAscii(visitor.visitAll(atom), (text) => (text.trim() ? text : '')),
  );
  if (needLastSpaceAfterTeXAtom(atom)) append(data, ' ');
};
