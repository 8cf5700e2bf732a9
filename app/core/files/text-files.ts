import { MAX_NOTE_TITLE_LENGTH } from '../constants';
import { getBaseName } from './file-names';

/** Reads a text file in its own encoding: old files are rarely UTF-8. */
export async function readDataFromTextFile(file: File) {
  const [{ default: chardet }, buffer] = await Promise.all([import('chardet'), file.arrayBuffer()]);
  const bytes = new Uint8Array(buffer);
  const encoding = chardet.detect(bytes) ?? 'UTF-8';
  console.log('[readDataFromTextFile]', `Reading file ${file.name} as ${encoding}`);
  const baseName = getBaseName(file.name);
  return { baseName, title: baseName.trim().slice(0, MAX_NOTE_TITLE_LENGTH), content: new TextDecoder(encoding).decode(bytes) };
}
