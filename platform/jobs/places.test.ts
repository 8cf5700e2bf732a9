import { expect, test } from 'vitest';
import { Places } from './places';

/** The order in which those who wait begin. A blank stands for the end of the oldest work, where nobody else may begin before it. */
function served(most: number, waiting: string, running = ''): string {
  const places = new Places(most);
  const users = [...waiting].map((letter) => letter.charCodeAt(0));
  const ends = [...running].map((letter) => places.take(letter.charCodeAt(0)));
  let order = '';
  for (;;) {
    const turn = places.next(users);
    if (turn < 0 && !ends.length) return order.trimEnd();
    if (turn < 0) {
      order += ' ';
      ends.shift()?.();
      continue;
    }
    const [user] = users.splice(turn, 1);
    order += String.fromCharCode(user);
    ends.push(places.take(user));
  }
}

test.each`
  places | running  | waiting      | order
  ${1}   | ${''}    | ${'aaaabbc'} | ${'a b c a b a a'}
  ${2}   | ${''}    | ${'aaabb'}   | ${'ab a b a'}
  ${3}   | ${''}    | ${'aaaa'}    | ${'aa a a'}
  ${3}   | ${''}    | ${'aaabc'}   | ${'abc a  a'}
  ${2}   | ${'a'}   | ${'aab'}     | ${'b a  a'}
  ${3}   | ${'aab'} | ${'aabbc'}   | ${' c a b  a b'}
`('of $places places with "$running" at them, "$waiting" get theirs as "$order"', ({ places, waiting, running, order }) => {
  expect(served(places, waiting, running)).toBe(order);
});
