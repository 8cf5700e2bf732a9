import type { Page } from 'playwright-core';
import { expect } from 'vitest';
import { editorOf, previewOf } from '../../../e2e/browser';
import { test } from '../../../e2e/journey';

/** "2+3=5" in block letters: x and y of each corner. */
const equation = [
  '0,20 10,5 25,0 40,8 43,25 35,45 0,90 48,90',
  '75,50 125,50',
  '100,25 100,75',
  '152,12 165,2 182,2 193,15 188,32 172,42 190,48 198,65 190,82 172,90 152,80',
  '225,38 270,38',
  '225,60 270,60',
  '302,2 298,40 320,35 340,45 344,65 332,85 312,90 296,82',
  '302,2 342,2',
].map((stroke) => stroke.split(' ').map((point) => point.split(',').map(Number)));

async function draw(page: Page, strokes: number[][][]) {
  for (const [[x, y], ...corners] of strokes) {
    await page.mouse.move(400 + x, 400 + y);
    await page.mouse.down();
    for (const [x, y] of corners) await page.mouse.move(400 + x, 400 + y, { steps: 4 });
    await page.mouse.up();
  }
}

test('an equation is read while it is drawn, and then stands in the sentence that one was writing', async ({ ann, openNote }) => {
  const { page } = await openNote('Hence');
  await editorOf(page).click();
  await page.keyboard.press('End');
  await page.keyboard.type(' it holds');
  for (let i = 0; i < ' it holds'.length; i++) await page.keyboard.press('ArrowLeft');
  await page.getByRole('button', { name: 'Insert Handwritten Equation' }).click();
  const dialog = page.getByRole('dialog', { name: 'Draw Equation' });
  await draw(page, [...equation, equation[1]]);
  await page.keyboard.press('Control+z');
  // A hand is laid on the paper, which a pen then touches twice.
  const pointers = {
    hand: { pointerId: 8, pointerType: 'touch', clientX: 900, clientY: 700 },
    pen: { pointerId: 9, pointerType: 'pen', clientX: 900, clientY: 600 },
  };
  for (const step of ['hand down', 'pen down', 'pen up', 'pen down', 'pen up', 'hand down', 'hand cancel']) {
    const [who, what] = step.split(' ');
    await dialog.locator('canvas').dispatchEvent(`pointer${what}`, pointers[who as 'pen']);
  }
  await dialog.locator('#setText mjx-container').waitFor();
  await dialog.getByRole('button', { name: 'Insert equation' }).click();

  await expect.poll(() => editorOf(page).innerText()).toBe('Hence $2+3=5$ it holds');
  await previewOf(page).locator('mjx-container').waitFor();
  const [kivo, ...others] = (await ann.ask('GET', '/v1/kivos')).body.kivos;
  expect([kivo.latex, others]).toEqual(['2+3=5', []]);
  expect((await ann.ask('GET', `/v1/kivos/${kivo.id}/strokes`)).body.x).toHaveLength(equation.length + 2);
});
