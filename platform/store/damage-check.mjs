// A thread of its own: reading a large database whole takes a while, and nobody should wait for it.
import { parentPort, workerData } from 'node:worker_threads';
import Database from 'better-sqlite3';

const database = new Database(workerData, { readonly: true });
parentPort.postMessage(database.pragma('quick_check(1)', { simple: true }));
