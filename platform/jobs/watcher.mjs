// A thread beside the work. A process in an endless loop, or in native code, neither hears that the platform is gone nor looks at its memory.
import { workerData } from 'node:worker_threads';

const LOOK_MS = 500;
const { parent, most } = workerData;
setInterval(() => {
  // Pictures and file contents lie outside the heap that Node.js bounds by itself.
  if (process.ppid !== parent || process.memoryUsage.rss() > most) process.kill(process.pid, 'SIGKILL');
}, LOOK_MS);
