import type { SKRSContext2D } from '@napi-rs/canvas';

/** Part of a line: a word, a blank, a formula. */
export interface Piece {
  width: number;
  ascent: number;
  descent: number;
  draw?: (pen: SKRSContext2D, x: number, baseline: number) => void;
  /** Lines may end here; it isn't drawn then. */
  blank?: boolean;
  /** The line ends here. */
  ends?: boolean;
}

/** Something that stands by itself, drawn from its upper left corner, in a column that can be wider. */
export interface Block {
  width: number;
  height: number;
  draw(pen: SKRSContext2D, x: number, y: number, columnWidth: number): void;
}

const leading = 1.25;

function lineOf(pieces: Piece[], centred: boolean): Block {
  const width = pieces.reduce((sum, piece) => sum + piece.width, 0);
  const ascent = Math.max(0, ...pieces.map((piece) => piece.ascent));
  const height = ascent + Math.max(0, ...pieces.map((piece) => piece.descent));
  return {
    width,
    height: height * leading,
    draw(pen, left, top, columnWidth) {
      let x = centred ? left + (columnWidth - width) / 2 : left;
      for (const piece of pieces) {
        piece.draw?.(pen, x, top + (height * (leading - 1)) / 2 + ascent);
        x += piece.width;
      }
    },
  };
}

/** Breaks a paragraph where the next word would leave the column. What is wider than the column stands alone. */
export function paragraph(pieces: readonly Piece[], columnWidth: number, centred = false): Block {
  const lines: Piece[][] = [[]];
  let [width, wordStart] = [0, 0];
  for (const piece of pieces) {
    let line = lines[lines.length - 1];
    if (piece.blank && (!line.length || line[line.length - 1].blank)) continue;
    if (width + piece.width > columnWidth && wordStart > 0 && !piece.blank) {
      const word = line.splice(wordStart);
      line = word;
      lines.push(line);
      width = word.reduce((sum, part) => sum + part.width, 0);
      wordStart = 0;
    }
    line.push(piece);
    width += piece.width;
    if (piece.blank) wordStart = line.length;
    if (piece.ends) {
      lines.push([]);
      [width, wordStart] = [0, 0];
    }
  }
  const written = lines.map((line) => (line.at(-1)?.blank ? line.slice(0, -1) : line)).filter((line) => line.length);
  return stack(
    written.map((line) => lineOf(line, centred)),
    0,
  );
}

/** One below the other. */
export function stack(blocks: readonly Block[], gap: number): Block {
  return {
    width: Math.max(0, ...blocks.map((block) => block.width)),
    height: blocks.reduce((sum, block) => sum + block.height, 0) + gap * Math.max(0, blocks.length - 1),
    draw(pen, x, y, columnWidth) {
      let top = y;
      for (const block of blocks) {
        block.draw(pen, x, top, columnWidth);
        top += block.height + gap;
      }
    },
  };
}

/** With something in the margin before its first line. */
export const indented = (block: Block, indent: number, marker?: Block): Block => ({
  width: block.width + indent,
  height: block.height,
  draw(pen, x, y, columnWidth) {
    marker?.draw(pen, x + indent - marker.width, y, marker.width);
    block.draw(pen, x + indent, y, columnWidth - indent);
  },
});
