import { Child } from '../child';
import type { Asked } from './worker';

/** Tells its child's id, and gives it work that never ends. */
const child = new Child<Asked, unknown, number>(new URL('./worker.ts', import.meta.url));
void child.ask('pid').then((pid) => process.send?.(pid));
void child.ask('hang');
