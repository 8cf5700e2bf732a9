import { expect, test } from 'vitest';
import { buildScrollMap, editorHeight, previewOffset } from './scroll-map';

const editor = { rowHeight: 20, top: 0, clientHeight: 200, height: 260, topsOfLines: [0, 20, 40, 60, 80, 100] };
const preview = {
  blocks: [
    { line: 0, top: 10 },
    { line: 2, top: 200 },
  ],
  contentHeight: 600,
  bottom: 500,
};
const map = buildScrollMap(editor, preview);

test('rows between two blocks lie on a straight line', () => {
  expect(map).toEqual({ rowOfLine: [0, 1, 2, 3, 4], offsetOfRow: [0, 130, 225, 413, 600], bottom: 500 });
});

test.each([
  [0, 0],
  [30, 177],
  [55, 478],
  [60, 500],
])('the editor at %i takes the preview to %i', (top, offset) => {
  expect(previewOffset(map, { ...editor, top })).toBe(offset);
});

test.each([
  [0, 0],
  [177, 30],
  [500, 60],
])('the preview at %i takes the editor to %i', (offset, height) => {
  expect(editorHeight(map, editor, offset)).toBe(height);
});

test('a text of one line, or one that needs no scrolling, leaves the other pane where it is', () => {
  const short = { ...editor, height: 100, topsOfLines: [0] };
  expect(previewOffset(buildScrollMap(short, preview), short)).toBeNull();
  const flat = buildScrollMap({ ...short, topsOfLines: [0, 20] }, { blocks: [], contentHeight: 0, bottom: 0 });
  expect(previewOffset(flat, { ...short, top: 90 })).toBeNull();
});
