// @vitest-environment jsdom
import { renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { useSteadyRows } from './steady-rows';

test('rows keep their places while some are chosen, whatever is saved, comes or goes', () => {
  const { result, rerender } = renderHook((props: Parameters<typeof useSteadyRows>) => useSteadyRows(...props), {
    initialProps: [[], false],
  });
  const shown = (keys: string, isSteady: boolean, subject: string) => {
    rerender([[...keys].map((key) => ({ key })), isSteady, subject]);
    return result.current.map(({ key }) => key).join('');
  };
  expect([shown('abcd', false, 'folder'), shown('cabd', true, 'folder'), shown('ncad', true, 'folder')]).toEqual(['abcd', 'abcd', 'acdn']);
  expect([shown('dnca', true, 'another'), shown('acnd', false, 'another')]).toEqual(['dnca', 'acnd']);
});
