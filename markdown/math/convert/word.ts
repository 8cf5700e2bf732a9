import { type MmlNode, SerializedMmlVisitor, visitorFactory } from '../typeset/engine';
import { attribute, child, childrenOf, TexClass, textOf } from './tree';

export interface WordOptions {
  /** For a Word document, whose import wants the tables and limits as they are. */
  forDocx?: boolean;
  /** Rebuild the rows of aligned equations with alignment marks. */
  aligned?: boolean;
  /** Write characters outside ASCII as references. */
  unicodeConvert?: boolean;
}

const hairSpace = '\u200a';
const columnGap = '\u2005'.repeat(4);
const bar = '―';
const indent = (space: string, levels = 1) => space + '  '.repeat(levels);

const isOperator = (node: MmlNode | undefined, texClass: TexClass) => node?.kind === 'mo' && node.texClass === texClass;
const isOverbar = (script: MmlNode | undefined) =>
  script?.kind === 'mo' && attribute(script, 'stretchy') === true && [bar, '¯'].includes(textOf(child(script, 0)));

/** Writes a formula's MathML as word processors import it. The typesetting engine's own writer does all that isn't said here. */
export class MathMLVisitorWord extends SerializedMmlVisitor {
  private readonly needRow = new WeakSet<MmlNode>();

  constructor(readonly options: WordOptions) {
    super(visitorFactory);
  }

  visitTextNode(node: Parameters<SerializedMmlVisitor['visitTextNode']>[0], _space: string): string {
    return this.quoteHTML(node.getText(), this.options.unicodeConvert);
  }

  visitDefault(node: MmlNode, space: string): string {
    if (this.needRow.has(node)) return this.pasteNodeToNewRow(node, space);
    if (['msubsup', 'msub', 'msup'].includes(node.kind)) return this.visitMunderoverNode(node, space);
    const { forDocx, aligned } = this.options;
    const rebuilt = !forDocx && aligned && this.isRowOfOuterTable(node) && this.restructureMtrForAligned(node, space);
    if (rebuilt) return rebuilt;
    if (this.needConvertToFenced(node)) return this.convertToFenced(node, space);
    if (node.kind === 'mo' && node.Parent?.kind === 'mover' && attribute(node, 'stretchy') === true && textOf(child(node, 0)) === bar)
      return `${space}<mo>¯</mo>`;
    if (forDocx && this.hasFixedLimits(node)) node.attributes.set('movablelimits', false);
    return super.visitDefault(node, space);
  }

  visitMunderNode(node: MmlNode, space: string): string {
    const script = child(node, 1);
    const text = child(script, 0);
    if (script?.kind === 'mo' && childrenOf(script).length === 1 && textOf(text) === bar)
      (text as unknown as { setText(text: string): void }).setText('_');
    return this.visitMunderoverNode(node, space);
  }

  visitMoverNode(node: MmlNode, space: string): string {
    return this.visitMunderoverNode(node, space);
  }

  /** Scripts, limits and accents. */
  visitMunderoverNode(node: MmlNode, space: string): string {
    const [base, script] = childrenOf(node);
    if (node.kind === 'mover' || node.kind === 'munder') {
      if (!(node.kind === 'mover' && isOverbar(script))) node.attributes.set('accent', true);
      node.attributes.set('accentunder', false);
    }
    const standsAlone = node.kind === 'msup' || node.kind === 'msub' || !base || base.kind === 'TeXAtom';
    if (!standsAlone && (base.kind !== 'mrow' || this.needConvertToFenced(base))) this.needRow.add(base);
    const written = super.visitDefault(node, space);
    if (base?.kind !== 'mo' || base.getProperty('texClass') !== TexClass.OP) return written;
    // Without something behind it, a big operator would take what follows into its limits.
    return `${written}\n${space}<mrow>\n${indent(space)}<mo>${hairSpace}</mo>\n${space}</mrow>`;
  }

  quoteHTML(text: string, unicodeConvert = false): string {
    const quoted = text.replace(/&/g, '&amp;').replace(/</g, '&lt;').replace(/>/g, '&gt;').replace(/"/g, '&quot;');
    if (!unicodeConvert) return quoted;
    return quoted.replace(
      /[\u{80}-\u{d7ff}\u{e000}-\u{10ffff}]/gu,
      (character) => `&#x${character.codePointAt(0)?.toString(16).toUpperCase()};`,
    );
  }

  isSubTable(node: MmlNode): boolean {
    for (let { Parent: outer } = node; outer; outer = outer.Parent) if (outer.kind === 'mtable') return true;
    return false;
  }

  needConvertToFenced(node: MmlNode): boolean {
    return node.kind === 'mrow' && node.getProperty('texClass') === TexClass.INNER;
  }

  private isRowOfOuterTable(node: MmlNode): boolean {
    const table = node.kind === 'mtr' ? node.Parent : undefined;
    return table?.kind === 'mtable' && (table.Parent?.kind === 'math' || !this.isSubTable(table));
  }

  private hasFixedLimits(node: MmlNode): boolean {
    return (
      node.kind === 'mo' &&
      node.getProperty('movablelimits') === false &&
      node.getProperty('movesupsub') === true &&
      node.getProperty('texprimestyle') === true &&
      node.getProperty('texClass') === TexClass.OP
    );
  }

  private pasteNodeToNewRow(node: MmlNode, space: string): string {
    this.needRow.delete(node);
    return `${space}<mrow>\n${this.visitNode(node, indent(space))}\n${space}</mrow>`;
  }

  /** A pair of delimiters around its content: Word draws them from the attributes alone. */
  private convertToFenced(node: MmlNode, space: string): string {
    const children = [...childrenOf(node)];
    if (isOperator(children[0], TexClass.OPEN)) children.shift();
    if (isOperator(children.at(-1), TexClass.CLOSE)) children.pop();
    const [open, close] = ['open', 'close'].map((side) => this.quoteHTML(String(node.getProperty(side) ?? '')));
    const { forDocx } = this.options;
    const fences = forDocx
      ? `open="${open}" branch_open="${open}" close="${close}" branch_close="${close}"`
      : `open="${open}" close="${close}"`;
    const content = children.map((part) => `${this.visitNode(part, indent(space, 2))}\n`).join('');
    return `${space}<mfenced ${fences} separators="|">\n${indent(space)}<mrow>\n${content}${indent(space)}</mrow>\n${space}</mfenced>`;
  }

  /** Makes one cell of a row, in which alignment groups stand for the cells it had. "" for rows that stay as they are. */
  restructureMtrForAligned(row: MmlNode, space: string): string {
    const columnalign = String(attribute(row.Parent, 'columnalign') ?? '');
    const cells = childrenOf(row);
    if (!columnalign || columnalign.includes('center') || cells.length === 0) return '';
    const contents = cells.map((cell) => {
      const content = this.childNodeMml(cell, indent(space, 4), '\n');
      return content.trim() ? content : '\n';
    });
    const inRow = (content: string, levels = 3) => `${indent(space, levels)}<mrow>\n${content}${indent(space, levels)}</mrow>\n`;
    const group = (levels: number) => `${indent(space, levels)}<maligngroup/>\n`;
    const mark = (levels: number) => `${indent(space, levels)}<malignmark/>\n`;
    const gap = `${indent(space, 4)}<mo>${columnGap}</mo>\n`;

    let content: string;
    if (columnalign.includes('right left'))
      content = cells.length > 1 ? contents.map((cell) => inRow(group(4) + cell)).join('') : group(4) + contents[0];
    else if (cells.length === 1) content = group(4) + mark(4) + contents[0];
    else content = contents.map((cell, i) => group(3) + mark(3) + inRow(cell + (i < cells.length - 1 ? gap : ''))).join('');
    return `${space}<mtr>\n${indent(space)}<mtd>\n${inRow(content, 2)}${indent(space)}</mtd>\n${space}</mtr>`;
  }
}
