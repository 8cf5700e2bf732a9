import type { FastifyInstance, FastifyRequest } from 'fastify';
import { parsedBody } from '../http/json-bodies';
import { LARGEST_TEXT } from '../http/limits';
import { Refusal } from '../http/refusals';

const LARGEST_BODY = 256 * 2 ** 20;

const QUOTE = 34;
const BACKSLASH = 92;

/**
 * Passes a JSON object on in pieces, with the text of its own field `name` emptied. Knows no more of JSON than where texts, objects
 * and lists begin and end; whether the rest is sound is for the parser to say.
 */
function emptyField(name: string): (piece: Buffer) => Buffer[] {
  let depth = 0;
  let isText = false;
  let isEscaped = false;
  let isValue = false;
  let isDropped = false;
  let key = '';

  return (piece) => {
    const kept: Buffer[] = [];
    let from = 0;
    for (let at = 0; at < piece.length; at++) {
      const byte = piece[at];
      if (isText) {
        if (isEscaped) isEscaped = false;
        else if (byte === BACKSLASH) isEscaped = true;
        else if (byte === QUOTE) {
          isText = false;
          if (isDropped) from = at;
          isDropped = false;
        } else if (depth === 1 && !isValue && key.length <= name.length) key += String.fromCharCode(byte);
        continue;
      }
      const sign = String.fromCharCode(byte);
      if (byte === QUOTE) {
        isText = true;
        if (depth !== 1) continue;
        if (!isValue) key = '';
        else if (key === name) {
          isDropped = true;
          kept.push(piece.subarray(from, at + 1));
        }
      } else if (sign === '{' || sign === '[') depth++;
      else if (sign === '}' || sign === ']') depth--;
      else if (depth === 1 && sign === ':') isValue = true;
      else if (depth === 1 && sign === ',') isValue = false;
    }
    if (!isDropped) kept.push(piece.subarray(from));
    return kept;
  };
}

/**
 * An article comes with its typeset HTML, which is made anew here and can take some ten kilobytes a block. It is dropped while it
 * arrives: parsed as a whole, a large body would keep everybody waiting.
 */
export function acceptArticles(http: FastifyInstance) {
  http.removeContentTypeParser('application/json');
  http.addContentTypeParser('application/json', async (request: FastifyRequest, payload: AsyncIterable<Buffer>) => {
    const withoutHtml = emptyField('html');
    const pieces: Buffer[] = [];
    let [length, rest] = [0, 0];
    for await (const piece of payload) {
      const kept = withoutHtml(piece);
      length += piece.length;
      for (const { length } of kept) rest += length;
      if (length > LARGEST_BODY || rest > LARGEST_TEXT) throw new Refusal(400, 'too_long');
      pieces.push(...kept);
    }
    return parsedBody(request, Buffer.concat(pieces));
  });
}
