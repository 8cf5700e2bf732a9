import { expect, test } from 'vitest';
import { nextHeadingMarker } from './heading-marker';

const step = (line: string) => {
  const { text, from, to } = nextHeadingMarker(line);
  return line.slice(0, from) + text + line.slice(to);
};

test('each step makes a heading deeper, and the seventh makes it text again', () => {
  const lines = ['Waves'];
  for (let times = 0; times < 7; times++) lines.push(step(lines[times]));
  expect(lines).toEqual(['Waves', '# Waves', '## Waves', '### Waves', '#### Waves', '##### Waves', '###### Waves', 'Waves']);
});

test.each`
  line            | becomes
  ${''}           | ${'# '}
  ${'  indented'} | ${'#  indented'}
  ${'##tight'}    | ${'### tight'}
  ${'######'}     | ${'###### '}
  ${'###### '}    | ${''}
`('"$line" becomes "$becomes"', ({ line, becomes }) => {
  expect(step(line)).toBe(becomes);
});
