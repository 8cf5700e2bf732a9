import { markerBeginTagSpan, markerCloseTagSpan, reSeparatingSpan, reSeparatingSpanG } from '../scan/patterns';

// The PDF viewer marks lines and pages of converted text with empty spans, and finds them again in the rendered text.
// Within code they would be shown as code; they are taken out and laid over the block, line by line.

export interface SeparatingSpan {
  pos: number;
  content: string;
  nextPos: number;
}

export interface SplitCode {
  content: string;
  /** The spans of each line of code; an empty line where there was none. */
  contentSpan: string;
}

const belongsTo = (match: RegExpMatchArray | null, previewUuid: string) =>
  !!match?.groups?.className && match.groups.className.includes(`preview-uuid-${previewUuid}`);

/** The viewer's spans of this render that stand one after the other from an offset on. */
export function getSeparatingSpanFromString(text: string, from = 0, found: SeparatingSpan[] = [], previewUuid = ''): SeparatingSpan[] {
  for (let pos = from; text[pos] === '<'; ) {
    const rest = text.slice(pos);
    const close = markerBeginTagSpan.test(rest) ? rest.match(markerCloseTagSpan) : null;
    if (close?.index === undefined) break;
    const content = rest.slice(0, close.index + close[0].length) + (rest.slice(close.index + close[0].length).match(/^ +/)?.[0] ?? '');
    if (!belongsTo(content.match(reSeparatingSpan), previewUuid)) break;
    found.push({ pos, content, nextPos: pos + content.length });
    pos += content.length;
  }
  return found;
}

/** Splits a line into code and spans. A span of another viewer stays in the code, and so does all that follows it. */
export function getContentAndSeparatingSpanFromLine(
  line: string,
  from = 0,
  previewUuid = '',
  result: SplitCode = { content: '', contentSpan: '' },
): SplitCode {
  let rest = line.slice(from);
  for (let match = rest.match(reSeparatingSpanG); belongsTo(match, previewUuid); match = rest.match(reSeparatingSpanG)) {
    const { index = 0, 0: span } = match as RegExpMatchArray;
    result.content += rest.slice(0, index);
    result.contentSpan += span;
    rest = rest.slice(index + span.length);
  }
  result.content += rest;
  return result;
}

export function removeSeparatingSpanFromContent(text: string, previewUuid = ''): SplitCode {
  const lines = text.split('\n').map((line) => getContentAndSeparatingSpanFromLine(line, 0, previewUuid));
  return { content: lines.map((line) => line.content).join('\n'), contentSpan: lines.map((line) => line.contentSpan).join('\n') };
}

// Only the classes are written: the text may hold a span that isn't the viewer's own.
const marksOf = (spans: string) =>
  Array.from(spans.matchAll(/<span\s*class="([^"]*)"/g), ([, names]) => `<span class="${names}"></span>`).join('');

/** The spans of a block of code, each on the line where it was. */
export function getHtmlSeparatingSpanContainer(contentSpan: string): string {
  if (!contentSpan?.trim()) return '';
  const lines = contentSpan.trimEnd().split('\n');
  const style = 'left: 0; top: 0; position: absolute; width: 100%; height: 100%; padding: 1rem; font-size: 15px; line-height: 24px;';
  const content = lines.map((spans, i) => `<span style="display: none">${i}</span>${marksOf(spans)}<br>`).join('');
  return `<div class="separating-span-container" style="${style}">${content}</div>`;
}
