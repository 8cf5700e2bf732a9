import { around, type Box, centre, height, isWithin, middle } from '../../formulas/geometry';
import type { Blob } from '../formulas/signs/blobs';
import type { CleanPicture } from '../formulas/signs/clean';
import type { Delimiters, Reading } from '../requests';
import type { FormulasInText } from '../text/formulas-in-text';
import { withFractions } from '../text/fractions';
import { inkByLine, withNextLine } from '../text/lines';
import { readMixed } from '../text/mixed';
import { joinPassages, type Passage } from '../text/passage';
import { readLine } from '../text/read-line';
import { readWords, type WordLine } from '../text/words';
import { type Frame, type FrameCell, frameIn } from './frame';

/** From 0 to 100. Single signs in wide cells are guessed more often than words in a sentence. */
const leastConfidence = 75;
/** A grid with little in it is a diagram, or paper to write on. */
const leastFilled = 0.5;

interface ReadCell extends FrameCell {
  /** One passage for each line of text in it. */
  lines: { passage: Passage; box: Box }[];
}

const alignments = { left: 'l', middle: 'c', right: 'r' } as const;

/** Where the text of a column stands, judged by all lines in it. */
function alignmentOf(cells: readonly ReadCell[]): string {
  const boxes = cells.filter(({ columns }) => columns === 1).flatMap((cell) => cell.lines.map(({ box }) => ({ cell, text: box })));
  const spread = (places: number[]) => Math.max(...places) - Math.min(...places);
  const spreads = {
    left: spread(boxes.map(({ cell, text }) => text.left - cell.left)),
    middle: spread(boxes.map(({ cell, text }) => centre(text) - centre(cell))),
    right: spread(boxes.map(({ cell, text }) => cell.right - text.right)),
  };
  // Texts of one width stand alike whichever way: then the gaps tell.
  const [first] = boxes;
  const isEven = first && Math.abs(first.text.left - first.cell.left - (first.cell.right - first.text.right)) < 8;
  if (isEven && Math.max(...Object.values(spreads)) < 4) return 'c';
  const [side] = (['left', 'middle', 'right'] as const).toSorted((a, b) => spreads[a] - spreads[b]);
  return alignments[side];
}

/** Cells without a line between them: where all of a row hold the same number of lines, at the same heights, each is a row of its own. */
function partedRows(row: readonly ReadCell[]): ReadCell[][] {
  const count = row[0].lines.length;
  const isLevel = (i: number) => {
    const middles = row.map(({ lines }) => middle(lines[i].box));
    return Math.max(...middles) - Math.min(...middles) < 0.6 * height(row[0].lines[i].box);
  };
  const canPart = row.length > 1 && count > 1 && row.every(({ lines, rows }) => rows === 1 && lines.length === count);
  if (!canPart || !Array.from({ length: count }, (_, i) => i).every(isLevel)) return [[...row]];
  return Array.from({ length: count }, (_, i) => row.map((cell) => ({ ...cell, lines: [cell.lines[i]] })));
}

const textOf = ({ lines }: ReadCell) =>
  joinPassages(
    lines.map(({ passage }) => passage),
    ([first = '', ...others]) => others.reduce(withNextLine, first),
  ).text.replace(/(?<!\\)[&%#]/g, '\\$&');

function sourceOf(cell: ReadCell, align: string): string {
  const text = cell.rows > 1 ? `\\multirow{${cell.rows}}{*}{${textOf(cell)}}` : textOf(cell);
  return cell.columns > 1 ? `\\multicolumn{${cell.columns}}{${align}}{${text}}` : text;
}

/** The lines under a row: all the way, or only under the cells that end there. */
function linesBelow(cells: readonly ReadCell[], row: number, columns: number): string {
  const ending = cells.filter((cell) => cell.row + cell.rows - 1 === row);
  const covered = ending.reduce((sum, cell) => sum + cell.columns, 0);
  if (covered === columns) return '\\hline';
  return ending.map((cell) => `\\cline{${cell.column + 1}-${cell.column + cell.columns}}`).join(' ');
}

/** The wide gaps of a table confuse the reader of words: what it hardly knows it reads again by itself. */
async function wordsOfCell(cell: CleanPicture, found: WordLine[]): Promise<WordLine[]> {
  const leastSure = (lines: readonly WordLine[]) => Math.min(...lines.flat().map(({ confidence }) => confidence));
  // Short ones are known better by the shapes of their signs.
  const isShort = found.length > 0 && found.flat().every(({ text }) => text.length < 4);
  if (!cell.blobs.length || isShort || leastSure(found) > 80) return found;
  const again = (await readWords(cell)).flat();
  const better = again.length > 0 && leastSure(again) > leastSure(found) ? again : found;
  // What nobody takes for words may still be a formula.
  return better.length ? better : [[{ ...around(cell.blobs), text: '', confidence: 0, isFraction: true }]];
}

/** What stands in the frame of a table, as a tabular. `undefined` where some of it can't be read. */
async function readCells(
  picture: CleanPicture,
  frame: Frame,
  formulas: FormulasInText,
  delimiters: Delimiters,
): Promise<Reading | undefined> {
  const blobs = picture.blobs.filter((blob) => !frame.lines.includes(blob) && isWithin(blob, frame));
  const words = (await readWords({ ...picture, blobs })).flat();
  const cells: ReadCell[] = [];
  for (const cell of frame.cells) {
    const ink = blobs.filter((blob) => isWithin(blob, cell));
    const found = words.map((line) => line.filter((word) => isWithin(word, cell))).filter((line) => line.length);
    const lines = withFractions([await wordsOfCell({ ...picture, blobs: ink }, found)], ink).flat();
    const inkOf = inkByLine(ink, lines);
    const read = lines.map((line) => {
      const inkOfLine = inkOf.get(line) ?? [];
      return { passage: readLine(line, inkOfLine, formulas, delimiters), box: around(inkOfLine.length ? inkOfLine : line) };
    });
    cells.push({ ...cell, lines: read });
  }
  const filled = cells.filter(({ lines }) => lines.length);
  const read = joinPassages(
    cells.flatMap(({ lines }) => lines.map(({ passage }) => passage)),
    (texts) => texts.join(' '),
  );
  const known = [...read.words.map(({ confidence }) => confidence), ...read.formulas.map(({ agreement }) => 100 * agreement)];
  const confidence = known.reduce((sum, one) => sum + one, 0) / (known.length || 1);
  if (filled.length < leastFilled * cells.length || read.gaps > 0 || confidence < leastConfidence) return undefined;

  const columns = Array.from({ length: frame.columns }, (_, column) => alignmentOf(cells.filter((cell) => cell.column === column)));
  const rows = Array.from({ length: frame.rows }, (_, row) => {
    const own = cells.filter((cell) => cell.row === row);
    const sources = (own.length ? partedRows(own) : [[]]).map((part) => {
      const sourceAt = (column: number) => {
        const cell = part.find((one) => one.column === column);
        if (cell) return [sourceOf(cell, '|c|')];
        // Under a cell of several rows stands an empty one, beside one of several columns none.
        return cells.some((one) => one.column <= column && column < one.column + one.columns && one.row === row) ? [] : [''];
      };
      return `${columns.flatMap((_, column) => sourceAt(column)).join(' & ')} \\\\`;
    });
    return [...sources, linesBelow(cells, row, frame.columns)].join('\n');
  });
  return {
    text: `\\begin{tabular}{|${columns.join('|')}|}\n\\hline\n${rows.join('\n')}\n\\end{tabular}`,
    latex: '',
    confidence: confidence / 100,
  };
}

/** A table with lines round it, and the text above and below. `undefined` where the picture has none. */
export async function readTable(picture: CleanPicture, formulas: FormulasInText, delimiters: Delimiters): Promise<Reading | undefined> {
  const frame = frameIn(picture.blobs, picture.ink.width);
  const table = frame && (await readCells(picture, frame, formulas, delimiters));
  if (!table) return undefined;
  const beside = async (blobs: Blob[]) => {
    const part = { ...picture, blobs };
    return blobs.length ? readMixed(part, await readWords(part), formulas, delimiters) : undefined;
  };
  const outside = picture.blobs.filter((blob) => !frame.lines.includes(blob) && !isWithin(blob, frame));
  const above = await beside(outside.filter((blob) => middle(blob) < middle(frame)));
  const below = await beside(outside.filter((blob) => middle(blob) >= middle(frame)));
  const parts = [above, table, below].filter((part) => part !== undefined);
  return { ...table, text: parts.map(({ text }) => text).join('\n\n'), confidence: Math.min(...parts.map(({ confidence }) => confidence)) };
}
