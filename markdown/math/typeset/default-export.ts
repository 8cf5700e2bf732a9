/** A CommonJS default export arrives as x, x.default or x.default.default, by bundler and by Node.js. */
export function defaultOf<T>(module: { default: T }): T {
  let inner = module as unknown as { default?: unknown };
  while (inner?.default) inner = inner.default as { default?: unknown };
  return inner as T;
}
