export interface SeparatingSpan {
  pos: number;
  content: string;
  nextPos: number;
}

/** The viewer's spans of this render that stand one after the other from the offset on. */
export const getSeparatingSpanFromString = (_text: string, _from = 0, found: SeparatingSpan[] = [], _previewUuid = ''): SeparatingSpan[] =>
  found;

export interface SplitCode {
  content: string;
  contentSpan: string;
}

export const getContentAndSeparatingSpanFromLine = (
  line: string,
  _from = 0,
  _previewUuid = '',
  _result: SplitCode = { content: '', contentSpan: '' },
): SplitCode => ({ content: line, contentSpan: '' });

export const removeSeparatingSpanFromContent = (text: string, _previewUuid = ''): SplitCode => ({ content: text, contentSpan: '' });

export const getHtmlSeparatingSpanContainer = (_contentSpan: string): string => '';
