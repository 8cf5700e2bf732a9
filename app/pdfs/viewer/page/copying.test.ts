import { expect, test } from 'vitest';
import { copyOffer, withoutGap } from './copy-offer';
import { copyPanel } from './copy-panel';

test.each`
  text                                                   | kind
  ${'\n\n\\begin{tabular}{l}\na \\\\\n\\end{tabular}\n'} | ${'table'}
  ${'\n\n$$\nx\n$$'}                                     | ${'formula'}
  ${'\\[x\\]'}                                           | ${'formula'}
  ${'\\begin{align*}x\\end{align*}'}                     | ${'formula'}
  ${'$$x$$ is a formula'}                                | ${undefined}
  ${'$x$'}                                               | ${undefined}
`('$text is offered as $kind', ({ text, kind }) => expect(copyOffer(text)?.kind).toBe(kind));

const line = (text: string, top: number, more: object = {}) => ({
  text,
  region: { top_left_x: 100, top_left_y: top, width: 400, height: 20 },
  ...more,
});
const lines = [line('\n\nOne ', 100), line('two.', 130), line('\n\nThree ', 200, { font_size: 40 }), line('four.', 230, { font_size: 30 })];
const situation = {
  lines,
  canvasWidth: 1000,
  ratio: { x: 2, y: 2 },
  scale: 1,
  view: { width: 800, height: 600, scrollLeft: 0 },
  smallestFont: 14,
};
const chosen = (selected: number[], more: object = {}) => {
  const panel = copyPanel({ ...situation, selected, ...more });
  return panel && { ...panel, text: panel.content.slice(panel.selectionStart, panel.selectionEnd) };
};

test('the panel lies over the chosen lines, and has them chosen in the text of the whole page', () => {
  expect(withoutGap(lines[2].text)).toBe('Three ');
  expect(chosen([2, 3])).toMatchObject({ text: 'Three four.', top: 100, height: 25, left: 38, width: 228, fontSize: 14, scrollToLine: 4 });
  expect(chosen([1])).toMatchObject({ text: 'two.', scrollToLine: 1 });
  expect(chosen([])).toBeUndefined();
  // The drawing is half as large as the page's image, and shown at the same size.
  const halved = { canvasWidth: 500, ratio: { x: 1, y: 1 }, scale: 0.5 };
  expect(chosen([2, 3], halved)).toEqual(chosen([2, 3]));
  expect(chosen([2], { ratio: { x: 0.5, y: 0.5 } })).toMatchObject({ fontSize: 48, width: 800 });
});
