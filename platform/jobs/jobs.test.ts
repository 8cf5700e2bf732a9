import { existsSync, mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import Database from 'better-sqlite3';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { changes } from '../channels/changes';
import { migrations } from '../store/migrations';
import { Store } from '../store/store';
import { type JobKind, Jobs } from './jobs';
import { watchProgram } from './program';

let folder: string;
let store: Store;
let jobs: Jobs;
let said: string[];

/** The platform begins, on the data that it has. */
async function begin(run: JobKind<string>['run'], atOnce = 1, longestTurn?: number, hasProgramChanged?: () => Promise<boolean>) {
  store = new Store(folder);
  jobs = new Jobs(
    store,
    changes(store, (channel) => said.push(channel)),
    hasProgramChanged,
  );
  jobs.take<string>('test', { atOnce, longestTurn, run, failed: (subject) => (announce) => announce(`${subject} failed`, {}) });
  await jobs.start();
}
/** `kill -9` leaves everything as it is. */
function end({ killed = false } = {}) {
  if (!killed) jobs.close();
  store.close();
}
const left = () => store.all<{ subject: string }>('SELECT subject FROM jobs ORDER BY id').map(({ subject }) => subject);
const never = () => new Promise<never>(() => {});

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'kivo-'));
  said = [];
  vi.spyOn(console, 'error').mockReturnValue();
});
afterEach(() => {
  end();
  // A job may just be making its own folder in it.
  rmSync(folder, { recursive: true, force: true, maxRetries: 5 });
});

test('jobs run in turn, each in a folder of its own, and announce what they have stored', async () => {
  let running = 0;
  const atOnce: number[] = [];
  await begin(async (job) => {
    atOnce.push(++running);
    expect(existsSync(job.folder)).toBe(true);
    await new Promise((done) => setTimeout(done, 20));
    running--;
    return (announce) => announce(`${job.subject} ${job.request}`, {});
  }, 2);
  for (const [user, subject] of ['a', 'b', 'c'].entries()) jobs.add('test', subject, 'done', user);
  jobs.wake();
  await vi.waitFor(() => expect(said.toSorted()).toEqual(['a done', 'b done', 'c done']));
  expect(Math.max(...atOnce)).toBe(2);
  expect(left()).toEqual([]);
});

test('one user’s jobs wait for each other, not for another’s', async () => {
  const begun: string[] = [];
  await begin(async ({ subject }) => {
    begun.push(subject);
    await new Promise((done) => setTimeout(done, 20));
    return (announce) => announce(subject, {});
  }, 2);
  for (const subject of ['a1', 'a2', 'a3']) jobs.add('test', subject, '', 1);
  jobs.wake();
  jobs.add('test', 'b1', '', 2);
  jobs.add('test', 'b2', '', 2);
  jobs.wake();
  await vi.waitFor(() => expect(said).toHaveLength(5));
  // Two that begin side by side make their folders first, and either may be done sooner.
  expect(begun.slice(0, 2).toSorted()).toEqual(['a1', 'b1']);
  expect(begun.slice(2, 4).toSorted()).toEqual(['a2', 'b2']);
});

test('a long job makes room for somebody who waits, and goes on afterwards', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  onTestFinished(() => void vi.useRealTimers());
  const begun: string[] = [];
  const run: JobKind<string>['run'] = async ({ subject, signal, progressed }) => {
    begun.push(subject);
    if (subject !== 'stuck') progressed();
    if (subject !== 'short' && begun.length < 4) await new Promise((_, failed) => signal.addEventListener('abort', failed));
    return (announce) => announce(subject, {});
  };
  await begin(run, 2, 0);
  jobs.add('test', 'stuck', '', 1);
  jobs.add('test', 'long', '', 2);
  jobs.wake();
  await vi.waitFor(() => expect(begun.toSorted()).toEqual(['long', 'stuck']));
  await new Promise((done) => setTimeout(done, 5));
  vi.advanceTimersByTime(60_000);
  jobs.add('test', 'short', '', 3);
  vi.advanceTimersByTime(60_000);
  await vi.waitFor(() => expect(said).toEqual(['short', 'long']));
  expect(begun.slice(2)).toEqual(['short', 'long']);
});

test('a job that fails three times is given up, unless it gets on', async () => {
  let steps = 0;
  await begin(async ({ subject, progressed }) => {
    steps++;
    if (subject === 'gets on' && steps < 6) progressed();
    if (subject === 'gets on' && steps > 6) return (announce) => announce('got on', {});
    throw new Error('no');
  });
  jobs.add('test', 'gets on');
  jobs.wake();
  await vi.waitFor(() => expect(said).toEqual(['got on']));
  jobs.add('test', 'stuck');
  jobs.wake();
  await vi.waitFor(() => expect(said).toEqual(['got on', 'stuck failed']));
});

test('a killed platform takes its jobs up again, in the end only when it has run for a while, and not for ever', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const attempts = () => store.get<{ attempts: number }>('SELECT attempts FROM jobs')?.attempts;
  await begin(never);
  jobs.add('test', 'a');
  jobs.wake();
  const waits: number[] = [];
  for (let attempt = 1; attempt <= 6; attempt++) {
    let minutes = 0;
    for (; attempts() !== attempt && minutes < 200; minutes++) vi.advanceTimersByTime(60_000);
    waits.push(minutes);
    end({ killed: true });
    await begin(never);
  }
  expect(waits).toEqual([0, 0, 0, 1, 10, 100]);
  await vi.waitFor(() => expect(said).toEqual(['a failed']));
});

test('a platform that stops in order may do so as often as it likes', async () => {
  for (let i = 0; i < 5; i++) {
    await begin(never);
    if (i === 0) jobs.add('test', 'a');
    jobs.wake();
    end();
  }
  await begin(async () => (announce) => announce('done', {}));
  await vi.waitFor(() => expect(said).toEqual(['done']));
});

test('a cancelled job stops and makes room', async () => {
  const begun: string[] = [];
  const stopped: string[] = [];
  await begin(({ subject, signal }) => {
    begun.push(subject);
    return new Promise((_, failed) => signal.addEventListener('abort', () => failed(stopped.push(subject))));
  });
  jobs.add('test', 'a');
  jobs.add('test', 'b');
  jobs.wake();
  await vi.waitFor(() => expect(begun).toEqual(['a']));
  jobs.cancel('test', 'a');
  await vi.waitFor(() => expect([begun, stopped]).toEqual([['a', 'b'], ['a']]));
  expect(said).toEqual([]);
});

test('a job whose end could not be stored runs again when there is room', async () => {
  let isFull = true;
  await begin(async () => (announce) => {
    if (isFull) throw new Error('database or disk is full');
    announce('done', {});
  });
  jobs.add('test', 'a');
  jobs.wake();
  await vi.waitFor(() => expect(console.error).toHaveBeenCalled());
  expect(left()).toEqual(['a']);
  isFull = false;
  jobs.wake();
  await vi.waitFor(() => expect(said).toEqual(['done']));
});

test('an update of the database keeps what waiting jobs were asked for', async () => {
  const db = new Database(join(folder, 'kivo.db'));
  for (const step of migrations.slice(0, 7)) db.exec(step);
  db.exec(`PRAGMA user_version = 7; INSERT INTO jobs (kind, subject, request, user_id) VALUES ('test', 'a', '"done"', 1)`);
  db.close();
  await begin(
    async ({ subject, request, user }) =>
      (announce) =>
        announce(`${subject} ${request} ${user}`, {}),
  );
  await vi.waitFor(() => expect(said).toEqual(['a done 1']));
});

test('after an update jobs wait for the next start, and what failed meanwhile was no attempt', async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  const program = mkdtempSync(join(tmpdir(), 'kivo-program-'));
  onTestFinished(() => rmSync(program, { recursive: true }));
  for (const folder of ['platform', 'markdown', 'locales']) mkdirSync(join(program, folder));
  writeFileSync(join(program, 'package-lock.json'), '{}');
  const hasChanged = await watchProgram(program);
  for (const name of ['.DS_Store', 'new.test.ts']) writeFileSync(join(program, 'platform', name), '');
  expect(await hasChanged()).toBe(false);
  let begun = 0;
  const fails = async () => {
    begun++;
    writeFileSync(join(program, 'platform/new.ts'), '');
    throw new Error('Two programs that do not understand each other.');
  };
  await begin(fails, 1, undefined, hasChanged);
  for (const subject of ['a', 'b']) jobs.add('test', subject, 'done');
  jobs.wake();
  await vi.waitFor(() => expect(console.warn).toHaveBeenCalled());
  jobs.wake();
  await new Promise((done) => setTimeout(done, 50));
  expect([begun, store.all('SELECT subject, attempts FROM jobs')]).toEqual([
    1,
    [
      { subject: 'a', attempts: 0 },
      { subject: 'b', attempts: 0 },
    ],
  ]);
  end();
  await begin(
    async ({ subject }) =>
      (announce) =>
        announce(`${subject} done`, {}),
  );
  await vi.waitFor(() => expect(said).toEqual(['a done', 'b done']));
});
