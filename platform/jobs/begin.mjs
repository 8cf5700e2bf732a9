// A child process begins without the loader for TypeScript.
import { register } from 'tsx/esm/api';

register();
await import(process.argv[2]);
