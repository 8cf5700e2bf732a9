// A child process begins without the loader for TypeScript. Large packages come before it: it would take seconds over them.
const [, , module, , ...libraries] = process.argv;
await Promise.all(libraries.map((name) => import(name)));
const { register } = await import('tsx/esm/api');
register();
await import(module);
