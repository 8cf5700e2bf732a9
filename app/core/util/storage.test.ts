import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { getLocalStorageBoolean, getLocalStorageItem, getLocalStorageObject, removeLocalStorageItem, setLocalStorageItem } from './storage';

const stored = new Map<string, string>();
const storage = {
  getItem: (key: string) => stored.get(key) ?? null,
  setItem: (key: string, value: string) => stored.set(key, value),
  removeItem: (key: string) => stored.delete(key),
};
beforeEach(() => {
  stored.clear();
  vi.stubGlobal('localStorage', storage);
  vi.spyOn(console, 'log').mockReturnValue();
  vi.spyOn(console, 'warn').mockReturnValue();
});
afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

test.each`
  text         | byDefaultTrue | byDefaultFalse | object
  ${undefined} | ${true}       | ${false}       | ${{}}
  ${'true'}    | ${true}       | ${true}        | ${{}}
  ${'false'}   | ${false}      | ${false}       | ${{}}
  ${'False'}   | ${true}       | ${false}       | ${{}}
  ${'42'}      | ${true}       | ${false}       | ${{}}
  ${'null'}    | ${true}       | ${false}       | ${{}}
  ${'{"a":1}'} | ${true}       | ${false}       | ${{ a: 1 }}
  ${'[1]'}     | ${true}       | ${false}       | ${[1]}
`('a stored $text', ({ text, byDefaultTrue, byDefaultFalse, object }) => {
  if (text) setLocalStorageItem('key', text);
  expect(getLocalStorageBoolean('key', true)).toBe(byDefaultTrue);
  expect(getLocalStorageBoolean('key', false)).toBe(byDefaultFalse);
  expect(getLocalStorageObject('key')).toEqual(object);
});

test('a browser that refuses its storage is no error', () => {
  const refuse = () => {
    throw new DOMException('refused', 'SecurityError');
  };
  const operations = () => [
    setLocalStorageItem('key', 'x'),
    getLocalStorageItem('key'),
    getLocalStorageObject('key'),
    removeLocalStorageItem('key'),
  ];
  const without = [false, null, {}, undefined];
  vi.stubGlobal('localStorage', { getItem: refuse, setItem: refuse, removeItem: refuse });
  expect(operations()).toEqual(without);
  expect(vi.mocked(console.log).mock.calls.flat()).toEqual([
    'LocalStorage write not allowed!',
    'LocalStorage read not allowed!',
    'LocalStorage read not allowed!',
    'LocalStorage write not allowed!',
  ]);
  vi.stubGlobal('localStorage', undefined);
  expect(operations()).toEqual(without);
});
