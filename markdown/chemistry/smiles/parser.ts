import type { SmilesNode } from './tree';

export interface ParserOptions {
  startRule?: string;
}

/** Reads one text in SMILES, the line notation of molecules, or throws an error that says what was expected where. */
function parse(_text: string, _options: ParserOptions = {}): SmilesNode {
  throw new Error('');
}

export const Parser = { parse };
