import type { Text } from '@codemirror/state';
import { bodyLineOf, parseFrontMatter } from 'markdown/front-matter';
import type { RootStore } from '../../root/root-store';
import { metadataText } from '../worker/metadata-text';
import type { MarkOptions, RenderedPart } from './editor-types';
import type { MarkSpec } from './marks';

interface YamlError {
  reason?: string;
  mark?: { line?: number };
}

const knownKey = /^(?:title: |authors: |description: |preview_image: |article_type: |published: |-------)/;
/** The parser reports these on the line after the faulty one. */
const reportedLate = ['a multiline key may not be an implicit key', 'end of the stream or a document separator is expected'];

const keyStyle = 'font-weight: bold; color: #8080FF;';
const unknownField = { css: 'color: #8080FF; font-style: italic;', title: 'Unknown yaml field' };
const errorStyle = 'background: yellow; color: red';

function lineMark(text: Text, line: number, options: MarkOptions, length?: number): MarkSpec {
  const { from, to } = text.line(Math.min(line + 1, text.lines));
  return { from, to: length === undefined ? to : from + length, ...options };
}

function errorMarks(text: Text, errors: YamlError[]): MarkSpec[] {
  const [beforeYaml = ''] = /^\s*-+\s*/.exec(text.sliceString(0, 1000)) ?? [];
  const firstLine = beforeYaml.split('\n').length - 1;
  return errors.flatMap(({ reason = '', mark }) => {
    if (mark?.line === undefined) return [];
    const line = firstLine + mark.line - (reportedLate.some((late) => reason.includes(late)) ? 1 : 0);
    const title = `Incorrect yaml field.${reason && `\n${reason.charAt(0).toUpperCase()}${reason.slice(1)}`}`;
    return lineMark(text, line, { css: errorStyle, title });
  });
}

const keyMarks = (text: Text, lines: number): MarkSpec[] =>
  Array.from({ length: Math.min(lines, text.lines) }, (_, line) => {
    const [key] = knownKey.exec(text.line(line + 1).text) ?? [];
    return key ? lineMark(text, line, { className: key.replace(': ', ''), css: keyStyle }, key.length) : lineMark(text, line, unknownField);
  });

/**
 * The part of the editor's text that is rendered. Of an article the front matter is left out; its fields go to the open
 * document, and its lines are marked in the editor.
 */
export function setMarkTextForMetadata({ editorUI, uiStore }: RootStore, text: string): RenderedPart {
  const whole: RenderedPart = { content: text, title: '', authors: '', contentStartLine: 0 };
  if (!uiStore.currentFile?.isArticle) return whole;

  const { content, metadata, contentStartLine, error } = parseFrontMatter(text);
  const fields = (metadata || undefined) as Record<string, unknown> | undefined;
  uiStore.currentData.setMetaData(fields, contentStartLine);
  // The line that is stored with the document counts one empty line above the body; the writer may have none, or three.
  const bodyLine = content && contentStartLine ? bodyLineOf(text) : contentStartLine;
  const body = content ? { content, contentStartLine: bodyLine } : {};

  const { doc } = editorUI.state;
  editorUI.clearMarkMetaDataError();
  editorUI.markMetaDataError = editorUI.placeMarks(errorMarks(doc, Array.isArray(error) ? error : []));
  if (!fields) return { ...whole, ...body };
  editorUI.clearMetadataMarks();
  editorUI.markersMetaData = editorUI.placeMarks(keyMarks(doc, bodyLine));
  return { ...whole, ...body, title: metadataText(fields.title), authors: metadataText(fields.authors) };
}
