import { expect, test } from 'vitest';
import { Attempts } from './attempts';

test('the wait doubles with each further failure, and ends with a success or a long pause', () => {
  const attempts = new Attempts();
  let now = 0;
  const waits = (guesses: number) =>
    Array.from({ length: guesses }, () => {
      const wait = attempts.begin('ann', now);
      now += wait;
      return wait;
    });
  expect(waits(10)).toEqual([0, 0, 0, 0, 0, 1000, 0, 2000, 0, 4000]);
  expect(attempts.begin('bob', now)).toBe(0);
  attempts.succeeded('ann');
  expect(waits(6)).toEqual([0, 0, 0, 0, 0, 1000]);
  now += 20 * 60_000;
  expect(waits(6)).toEqual([0, 0, 0, 0, 0, 1000]);
});
