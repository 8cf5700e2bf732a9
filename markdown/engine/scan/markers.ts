import { findBackTick } from './code-spans';

export interface Marker {
  posStart: number;
  posEnd: number;
  content: string;
}

const markerOf = (command: 'begin' | 'end', name: string, atStart: boolean) =>
  new RegExp(`${atStart ? '^' : ''}\\\\${command}\\s*\\{(${name.replace(/[\\^$.*+?()[\]{}|/-]/g, '\\$&')})\\}`);

export const beginTag = (name: string, atStart = false): RegExp => markerOf('begin', name, atStart);
export const endTag = (name: string, atStart = false): RegExp => markerOf('end', name, atStart);

function markerAt(text: string, pos: number, pattern: RegExp | null | undefined | ''): Marker | undefined {
  const match = pattern ? text.slice(pos).match(pattern) : null;
  if (match?.index === undefined) return undefined;
  const posStart = pos + match.index;
  return { posStart, posEnd: posStart + match[0].length, content: match[0] };
}

/**
 * The begin and end markers outside code spans. `pending` is a backtick run left open; handed in again with the next line,
 * it keeps that line's beginning inside the span.
 */
export function findOpenCloseTags(
  text: string,
  openPattern: RegExp,
  closePattern?: RegExp | null | '',
  pendingMarker = '',
  skipPending = false,
): { arrOpen: Marker[]; arrClose: Marker[]; pending: string } {
  const arrOpen: Marker[] = [];
  const arrClose: Marker[] = [];
  let pending = '';
  let pos = 0;
  if (pendingMarker) {
    const end = text.indexOf(pendingMarker);
    if (end < 0) return { arrOpen, arrClose, pending: pendingMarker };
    pos = end + pendingMarker.length;
  }
  while (pos < text.length) {
    const run = findBackTick(pos, text);
    if (run) {
      if (run.pending) {
        pending = run.pending;
        if (!skipPending) break;
      }
      pos = run.posEnd;
      continue;
    }
    const open = text[pos] === '\\' ? markerAt(text, pos, openPattern) : undefined;
    const close = text[pos] === '\\' && !open ? markerAt(text, pos, closePattern) : undefined;
    if (open) arrOpen.push(open);
    if (close) arrClose.push(close);
    pos = (open ?? close)?.posEnd ?? pos + 1;
  }
  return { arrOpen, arrClose, pending };
}

/** The begin and end markers of a formula's environment, by default up to the end marker that balances them. */
export function findOpenCloseTagsMathEnvironment(
  text: string,
  openPattern: RegExp,
  closePattern: RegExp,
  stopWhenBalanced = true,
): { arrOpen: Marker[]; arrClose: Marker[] } {
  const arrOpen: Marker[] = [];
  const arrClose: Marker[] = [];
  for (let pos = text.indexOf('\\'); pos >= 0; ) {
    const open = markerAt(text, pos, openPattern);
    const close = open ? undefined : markerAt(text, pos, closePattern);
    if (open) arrOpen.push(open);
    if (close) {
      arrClose.push(close);
      if (stopWhenBalanced && arrClose.length === arrOpen.length) break;
    }
    pos = text.indexOf('\\', (open ?? close)?.posEnd ?? pos + 1);
  }
  return { arrOpen, arrClose };
}
