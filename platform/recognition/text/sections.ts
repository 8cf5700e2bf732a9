import { besideEachOther } from './lines';
import { isFormulaLine, isNeutral, isTallFormula } from './sure-words';
import type { WordLine } from './words';

/** Lines below each other that are read in the same way. A formula may reach over several paragraphs, text is of one. */
export type Section = { kind: 'formula'; lines: WordLine[] } | { kind: 'text'; lines: WordLine[]; paragraph: readonly WordLine[] };

/** Parts the lines into text and into what may be formulas between them. */
export function sectionsOf(paragraphs: readonly WordLine[][]): Section[] {
  // The parts of a tall formula come as lines of their own, even as paragraphs.
  const inTallFormulas = new Set(besideEachOther(paragraphs.flat()).filter(isTallFormula).flat());
  const sections: Section[] = [];
  for (const paragraph of paragraphs)
    for (const line of paragraph) {
      const last = sections.at(-1);
      const goesOn = last?.kind === 'formula' && line.every(isNeutral);
      if (isFormulaLine(line) || inTallFormulas.has(line) || goesOn) {
        if (last?.kind === 'formula') last.lines.push(line);
        else sections.push({ kind: 'formula', lines: [line] });
      } else if (last?.kind === 'text' && last.paragraph === paragraph) last.lines.push(line);
      else sections.push({ kind: 'text', lines: [line], paragraph });
    }
  return sections;
}
