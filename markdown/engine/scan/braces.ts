import { getInlineCodeListFromString } from './code-spans';
import { RE_CAPTION_SETUP_TAG_BEGIN, RE_CAPTION_TAG_BEGIN } from './patterns';
import { rememberRecent } from './recent';

export interface BraceGroup {
  /** Whether the group closes. */
  res: boolean;
  /** The text inside, or all that was scanned when the group stays open. */
  content?: string;
  nextPos?: number;
  /** Where the closing marker stands. */
  endPos?: number;
  /** How many groups are still open; the scan of the next line begins with it. */
  openBrackets?: number;
}

/** Walks the opening and closing markers that count: neither escaped nor inside a code span. Ends when `visit` answers true. */
export function eachMarker(
  text: string,
  from: number,
  open: string,
  close: string,
  visit: (pos: number, opens: boolean) => boolean | undefined,
) {
  const spans = getInlineCodeListFromString(text);
  let span = 0;
  let escaped = false;
  for (let pos = from; pos < text.length; pos++) {
    const char = text[pos];
    // Only an odd number of backslashes escapes a marker: `\\}` is a line break and the end of the group.
    if (escaped || (char !== open && char !== close)) {
      escaped = char === '\\' && !escaped;
      continue;
    }
    while (span < spans.length && spans[span].posEnd <= pos) span++;
    const inCode = span < spans.length && spans[span].posStart <= pos;
    if (!inCode && visit(pos, char === open)) return;
  }
}

/** Where each open group of a text ends; a group that stays open has its depth as a negative number. */
const pairsOf = (open: string, close: string) =>
  rememberRecent((text: string) => {
    const ends = new Map<number, number>();
    const pending: number[] = [];
    eachMarker(text, 0, open, close, (pos, opens) => {
      if (opens) pending.push(pos);
      else if (pending.length > 0) ends.set(pending.pop() as number, pos);
      return undefined;
    });
    pending.forEach((pos, i) => {
      ends.set(pos, i - pending.length);
    });
    return ends;
  });
const pairs: Record<string, ReturnType<typeof pairsOf>> = { '{}': pairsOf('{', '}'), '[]': pairsOf('[', ']') };

/**
 * Finds the end of the group that opens at a position. A group that goes on from an earlier line is scanned from −1 without
 * a check of its opening marker, with the depth that the earlier line left open.
 */
export function findEndMarker(text: string, startPos = 0, open = '{', close = '}', noOpenCheck = false, initialDepth = 0): BraceGroup {
  if (!text?.trim()) return { res: false };
  if (!noOpenCheck && text[startPos] !== open) return { res: false };
  let depth = initialDepth || 1;
  let endPos = noOpenCheck || depth > 1 ? undefined : pairs[open + close]?.(text).get(startPos);
  if (endPos === undefined) {
    eachMarker(text, startPos + 1, open, close, (pos, opens) => {
      depth += opens ? 1 : -1;
      if (depth > 0) return false;
      endPos = pos;
      return true;
    });
  } else if (endPos < 0) {
    depth = -endPos;
    endPos = undefined;
  }
  if (endPos === undefined) return { res: false, content: text.slice(startPos + 1), openBrackets: depth };
  return { res: true, content: text.slice(startPos + 1, endPos), nextPos: endPos + close.length, endPos };
}

/** Cuts a command with its argument and the blanks around it out of a text. */
function cutCommand(text: string, begin: RegExp): { rest: string; argument: string } | undefined {
  const match = text.match(begin);
  if (match?.index === undefined) return undefined;
  const group = findEndMarker(text, match.index + match[0].length - 1);
  if (!group.res || group.nextPos === undefined) return undefined;
  const before = text.slice(0, match.index).replace(/(?<![ \t\n])[ \t\n]+$/, '');
  return { rest: before + text.slice(group.nextPos).replace(/^[ \t\n]+/, ''), argument: group.content ?? '' };
}

export function removeCaptionsFromTableAndFigure(text: string): { content: string; isNotCaption: boolean } {
  const cut = cutCommand(text, RE_CAPTION_TAG_BEGIN);
  return { content: cut?.rest ?? text, isNotCaption: !cut };
}

export function removeCaptionsSetupFromTableAndFigure(text: string): {
  content: string;
  isLabelFormatEmpty: boolean;
  isSingleLineCheck: boolean;
} {
  const cut = cutCommand(text, RE_CAPTION_SETUP_TAG_BEGIN);
  const settings = new Map(cut?.argument.split(',').map((setting) => setting.split('=').map((part) => part.trim()) as [string, string]));
  return {
    content: cut?.rest ?? text,
    isLabelFormatEmpty: settings.get('labelformat') === 'empty',
    isSingleLineCheck: ['true', 'yes', 'on'].includes(settings.get('singlelinecheck') ?? ''),
  };
}
