import { createCanvas } from '@napi-rs/canvas';
import { QuenloMarkdownModel } from 'markdown';
import { expect, test } from 'vitest';
import { htmlBlock } from './html';

/** What is dark along a line through the drawing, as places from 0 to 1. */
async function linesAcross(tabular: string, row: number): Promise<number[]> {
  const html = QuenloMarkdownModel.markdownToHTML(tabular, { htmlTags: false });
  const block = await htmlBlock(html, 17, 720, 1);
  const canvas = createCanvas(Math.ceil(block.width) + 4, Math.ceil(block.height) + 4);
  const pen = canvas.getContext('2d');
  block.draw(pen, 2, 2, block.width);
  const { data } = pen.getImageData(0, Math.round(2 + row * block.height), canvas.width, 1);
  const dark = Array.from({ length: canvas.width }, (_, x) => x).filter((x) => data[4 * x + 3] > 60);
  return [...new Set(dark.map((x) => Math.round(((x - 2) / block.width) * 10) / 10))];
}

test.each`
  lines                                 | row     | columns        | source
  ${'none where none were asked for'}   | ${0.13} | ${[]}          | ${'ll'}
  ${'only the one between the columns'} | ${0.13} | ${[0.5]}       | ${'l|l'}
  ${'a frame'}                          | ${0.13} | ${[0, 0.5, 1]} | ${'|l|l|'}
`('the picture of a table has $lines', async ({ row, columns, source }) => {
  expect(await linesAcross(`\\begin{tabular}{${source}}\nx & x \\\\\nx & x\n\\end{tabular}`, row)).toEqual(columns);
});

test('merged cells are drawn as one', async () => {
  const tabular = '\\begin{tabular}{|l|l|}\n\\multicolumn{2}{|c|}{x} \\\\\nx & x\n\\end{tabular}';
  expect([await linesAcross(tabular, 0.13), await linesAcross(tabular, 0.53)]).toEqual([
    [0, 1],
    [0, 0.5, 1],
  ]);
});
