import { PlaneVector } from '../geometry/vector';
import { MoleculeLayout } from '../layout/layout';
import { chooseAromaticLines } from '../meaning/aromatic-lines';
import { getMolecularFormula } from '../meaning/formula';
import type { BondEdge } from '../molecule/bond';
import type { GivenOptions } from '../options';
import type { SmilesNode } from '../smiles/tree';
import { atomNote, drawAtom } from './atoms';
import { chooseSide } from './bond-side';
import { bondLine, bondsInReach, drawCentered, drawSingleBond, innerLine, isCentered, type PlacedBond, placeBond, ringSide } from './bonds';
import { ElementColorTheme } from './colours';
import type { SvgElement } from './svg-element';
import { SvgMarkupWriter } from './svg-writer';

/** Draws one molecule after another as svg. */
export class SvgDrawer {
  readonly preprocessor: MoleculeLayout;
  svgWrapper: SvgMarkupWriter | null = null;

  constructor(options: GivenOptions = {}) {
    this.preprocessor = new MoleculeLayout(options);
  }

  /** Fills the target with the drawing. `svgWrapper` then tells its size. */
  draw(tree: SmilesNode, target: SvgElement, theme = 'light'): SvgElement {
    const { preprocessor } = this;
    const { opts } = preprocessor;
    preprocessor.initDraw(tree);
    preprocessor.processGraph();
    const writer = new SvgMarkupWriter(new ElementColorTheme(opts.themes, theme), target, opts);
    this.svgWrapper = writer;
    writer.determineDimensions(preprocessor.graph.vertices);
    chooseAromaticLines(preprocessor);
    this.drawEdges(writer);
    this.drawVertices(writer);
    return writer.constructSvg();
  }

  getTotalOverlapScore(): number {
    return this.preprocessor.getTotalOverlapScore();
  }

  getMolecularFormula(): string {
    return getMolecularFormula(this.preprocessor.graph);
  }

  private drawEdges(writer: SvgMarkupWriter): void {
    const { preprocessor } = this;
    for (const edge of bondsInReach(preprocessor)) this.drawEdge(writer, edge);
    if (preprocessor.bridgedRing || preprocessor.opts.ringVisualization !== 'circle') return;
    for (const ring of preprocessor.rings) if (preprocessor.isRingAromatic(ring)) writer.drawAromaticityRing(ring);
  }

  private drawEdge(writer: SvgMarkupWriter, edge: BondEdge): void {
    const { preprocessor } = this;
    const { opts, bridgedRing } = preprocessor;
    const bond = placeBond(preprocessor, edge);
    const { a, b, normals } = bond;
    if (opts.atomVisualization === 'default' && !(a.value.isDrawn && b.value.isDrawn)) return;

    const alternates = edge.isPartOfRing && (bridgedRing || opts.ringVisualization === 'default');
    if (edge.bondType === '=' || alternates) this.drawDoubleBond(writer, bond);
    else if (edge.bondType === '#') {
      for (const normal of normals) writer.drawLine(bondLine(bond, normal, opts.bondSpacing / 1.5));
      writer.drawLine(bondLine(bond));
    } else drawSingleBond(writer, bond);
    if (opts.debug) {
      const { x, y } = PlaneVector.midpoint(a.position, b.position);
      writer.drawDebugText(x, y, `e: ${edge.id}`);
    }
  }

  private drawDoubleBond(writer: SvgMarkupWriter, bond: PlacedBond): void {
    const { preprocessor } = this;
    const { edge } = bond;
    const inside = ringSide(preprocessor, bond);
    if (inside) {
      const dashed = edge.isPartOfAromaticRing && preprocessor.bridgedRing && preprocessor.opts.ringAromaticVisualization === 'dashed';
      const isDouble = !edge.isPartOfAromaticRing || edge.bondType === '=' || (edge.isHaveLine && !edge.isNotHaveLine);
      if (dashed || isDouble) writer.drawLine(innerLine(bond, inside, preprocessor), dashed);
      writer.drawLine(bondLine(bond));
    } else if (isCentered(bond)) drawCentered(writer, bond, preprocessor);
    else {
      writer.drawLine(innerLine(bond, this.openSide(bond), preprocessor));
      writer.drawLine(bondLine(bond));
    }
  }

  /** The side on which more of the molecule lies. */
  private openSide({ a, b, normals }: PlacedBond): PlaneVector {
    const reference = PlaneVector.add(a.position, PlaneVector.multiplyScalar(normals[0], 10));
    const { sideCount, totalSideCount } = chooseSide(this.preprocessor, a, b, reference);
    return sideCount[0] > sideCount[1] || totalSideCount[0] > totalSideCount[1] ? normals[0] : normals[1];
  }

  private drawVertices(writer: SvgMarkupWriter): void {
    const { graph, opts, rings } = this.preprocessor;
    for (const vertex of graph.vertices) {
      drawAtom(writer, this.preprocessor, vertex);
      writer.drawDebugText(vertex.position.x, vertex.position.y, opts.debug ? atomNote(vertex) : vertex.value.chirality);
    }
    if (opts.debug) for (const { center, id } of rings) writer.drawDebugPoint(center.x, center.y, `r: ${id}`);
  }
}
