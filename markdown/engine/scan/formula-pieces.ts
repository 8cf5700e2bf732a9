export interface FormulaPiece {
  content: string;
  /** The piece as it stands in the source. */
  contentSlice: string;
  type: 'command' | 'numbers' | 'letters' | 'other';
  positions: { start: number; end: number };
  /** The font command in force; \Bbb reaches into the braces after it. */
  fontControl?: { command: string; includeIntoBraces: boolean };
  /** The command whose argument holds the piece. */
  parentCommand: string;
}

const textCommands = ['\\text', '\\textsf', '\\textit', '\\textbf', '\\textrm', '\\texttt'];
const fontCommands = [
  '\\mit',
  '\\rm',
  '\\oldstyle',
  '\\cal',
  '\\it',
  '\\bf',
  '\\bbFont',
  '\\scr',
  '\\frak',
  '\\sf',
  '\\tt',
  '\\Bbb',
  '\\emph',
];

// A command, a run of digits, a run of letters, or one character with both halves of its pair; at the end, nothing.
const pieceRe = /(\\(?:[a-zA-Z]+|.|[\s\S]?))|([\d.,]+)|([a-zA-Z]+)|[\ud800-\udbff][\s\S]?|[\s\S]?/y;

function* piecesOf(formula: string): Generator<Omit<FormulaPiece, 'parentCommand'>> {
  if (!formula?.trim()) return;
  for (let pos = 0; pos < formula.length; ) {
    // Only one blank is skipped; a second is a piece of its own.
    const start = /\s/.test(formula[pos]) ? pos + 1 : pos;
    pieceRe.lastIndex = start;
    const [contentSlice, command, numbers, letters] = pieceRe.exec(formula) as RegExpExecArray;
    const type = command ? 'command' : numbers ? 'numbers' : letters ? 'letters' : 'other';
    const content = command && /^\\[\n\r\u2028\u2029]?$/.test(command) ? '\\ ' : contentSlice;
    pos = start + contentSlice.length;
    yield { content, contentSlice, type, positions: { start, end: pos } };
  }
}

/** The pieces of a formula's source, as texts. */
export const canonicalMath = (formula: string): string[] => Array.from(piecesOf(formula), (piece) => piece.content);

function extend(piece: FormulaPiece, formula: string, end: number): void {
  piece.positions.end = end;
  piece.content = piece.contentSlice = formula.slice(piece.positions.start, end);
}

/** The pieces with their places, fonts and the commands whose arguments they stand in. The argument of a text command belongs to its piece. */
export function canonicalMathPositions(formula: string): FormulaPiece[] {
  const pieces: FormulaPiece[] = [];
  let depth = 0;
  let text: { depth: number } | undefined;
  let font: { depth: number; control: NonNullable<FormulaPiece['fontControl']> } | undefined;
  let parent = { command: '', depth: -1 };

  const leaveParent = () => {
    if (depth === parent.depth) parent.command = '';
  };
  const endBlackboardFont = () => {
    if (font?.depth === depth && font.control.includeIntoBraces) font = undefined;
  };
  const emit = (piece: Omit<FormulaPiece, 'parentCommand'>) =>
    pieces.push({ ...piece, ...(font && { fontControl: font.control }), parentCommand: parent.command });

  for (const piece of piecesOf(formula)) {
    const { content, type } = piece;
    if (type !== 'other') {
      leaveParent();
      if (text?.depth === 0) text = undefined;
      if (!text) emit(piece);
      endBlackboardFont();
      if (type !== 'command') continue;
      if (textCommands.includes(content)) text = { depth: 0 };
      if (fontCommands.includes(content)) font = { depth, control: { command: content, includeIntoBraces: content === '\\Bbb' } };
      parent = { command: content, depth };
      continue;
    }
    if (content === '{') depth++;
    else {
      if (content === '}') {
        if (font?.depth === depth) font = undefined;
        depth--;
      }
      leaveParent();
      endBlackboardFont();
    }
    if (!text) {
      emit(piece);
      continue;
    }
    if (content === '{') text.depth++;
    else if (content === '}') text.depth--;
    if (text.depth > 0) continue;
    extend(pieces[pieces.length - 1], formula, piece.positions.end);
    text = undefined;
  }
  return pieces;
}
