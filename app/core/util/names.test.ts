import { expect, test } from 'vitest';
import { authorsToText, uniqueNumberedName } from './names';

test.each`
  base           | taken                                      | name
  ${'Folder'}    | ${[]}                                      | ${'Folder'}
  ${'Folder'}    | ${['Notes', 'Folder2', 'folder']}          | ${'Folder'}
  ${'Folder'}    | ${['Folder']}                              | ${'Folder 2'}
  ${'Folder'}    | ${['Folder', 'Folder 2', 'folder (7)']}    | ${'Folder 8'}
  ${'Folder'}    | ${['Folder 3 b', 'Folder (4', 'FOLDER 2']} | ${'Folder 3'}
  ${'C++ (new)'} | ${['C++ (new)', 'C++ (new) 4']}            | ${'C++ (new) 5'}
`('$base among $taken', ({ base, taken, name }) => {
  expect(
    uniqueNumberedName(
      base,
      taken.map((title: string) => ({ title })),
    ),
  ).toBe(name);
});

test('authors in one line', () => {
  expect(authorsToText([{ username: 'ann' }, { author: 'Bob Hill' }])).toBe('@ann, Bob Hill');
  expect(authorsToText()).toBe('');
});
