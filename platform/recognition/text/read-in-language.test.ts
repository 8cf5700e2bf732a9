import { createCanvas } from '@napi-rs/canvas';
import { expect, test } from 'vitest';
import { fontOf } from '../draw/fonts';
import { readInLanguage } from './read-in-language';

test('the English summary behind a Korean text is read as it is written', async () => {
  const picture = createCanvas(1300, 500);
  const pen = picture.getContext('2d');
  pen.fillStyle = 'white';
  pen.fillRect(0, 0, picture.width, picture.height);
  pen.fillStyle = 'black';
  pen.font = fontOf({ size: 44 });
  const lines = [
    'A body stays at rest or moves on along a',
    'straight line, as long as no force acts on it.',
    'This is the law that we have measured.',
  ];
  for (const [i, line] of lines.entries()) pen.fillText(line, 60, 120 + 70 * i);
  const { paragraphs, language } = await readInLanguage(() => picture.encode('png'), true, 'kor');
  expect(language).toBe('eng');
  expect(paragraphs.map(({ text }) => text.trim()).join('\n')).toBe(lines.join('\n'));
}, 60_000);
