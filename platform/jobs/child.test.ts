import { fork } from 'node:child_process';
import { once } from 'node:events';
import { setTimeout } from 'node:timers/promises';
import { afterEach, expect, test, vi } from 'vitest';
import { Child, ChildEnded } from './child';
import type { Asked } from './testing/worker';

const children: Child<Asked, unknown, number>[] = [];
const start = (options: ConstructorParameters<typeof Child>[1] = {}) => {
  const child = new Child<Asked, unknown, number>(new URL('./testing/worker.ts', import.meta.url), options);
  children.push(child);
  return child;
};
afterEach(() => {
  for (const child of children.splice(0)) child.close();
});
const runs = (pid: unknown) => {
  try {
    return process.kill(Number(pid), 0);
  } catch {
    return false;
  }
};

test('requests wait for each other, and neither an error nor a crash costs more than its own', async () => {
  const child = start();
  const heard: number[] = [];
  const answers = await Promise.allSettled([
    child.ask('pid'),
    child.ask('throw'),
    child.ask('count', { news: (news) => heard.push(news) }),
    child.ask('crash'),
    child.ask('hang', { longest: 500 }),
    child.ask({ bytes: Uint8Array.of(1, 2) }),
  ]);
  expect(answers).toMatchObject([
    { value: expect.any(Number) },
    { reason: { message: 'That went wrong.' } },
    { value: expect.any(Number) },
    { reason: expect.any(ChildEnded) },
    { reason: expect.any(ChildEnded) },
    { value: Uint8Array.of(2, 1) },
  ]);
  expect(heard).toEqual([1, 2, 3]);
});

test('a computer that sleeps in the midst of a request loses nothing of it', async () => {
  const child = start({ longest: 2000 });
  const pid = Number(await child.ask('pid'));
  const asked = child.ask('count');
  process.kill(pid, 'SIGSTOP');
  // This thread sleeps, too.
  Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, 2500);
  await setTimeout(10);
  process.kill(pid, 'SIGCONT');
  await asked;
});

test('a process ends when it has nothing to do, and starts again', async () => {
  const child = start({ idle: 50 });
  const first = await child.ask('pid');
  await vi.waitFor(() => expect(runs(first)).toBe(false), 5000);
  expect(await child.ask('pid')).not.toBe(first);
});

test('closing ends the process and refuses what waits', async () => {
  const child = start();
  const pid = await child.ask('pid');
  const waiting = [child.ask('hang'), child.ask('pid')];
  child.close();
  expect(await Promise.allSettled(waiting)).toMatchObject([{ status: 'rejected' }, { status: 'rejected' }]);
  await vi.waitFor(() => expect(runs(pid)).toBe(false), 5000);
});

test('an endless loop ends with the platform, though it can’t hear of the end', async () => {
  const platform = fork(new URL('./testing/platform.ts', import.meta.url), { execArgv: ['-C', 'kivo-source', '--import', 'tsx'] });
  const [pid] = await once(platform, 'message');
  await setTimeout(100);
  platform.kill('SIGKILL');
  await vi.waitFor(() => expect(runs(pid)).toBe(false), 5000);
});

test('news that the asker can’t take end his request and nothing else', async () => {
  const child = start();
  const full = () => {
    throw new Error('disk is full');
  };
  await expect(child.ask('count', { news: full })).rejects.toThrow('disk is full');
  expect(await child.ask('pid')).toBeGreaterThan(0);
});

test('a request that can’t be sent is in nobody’s way', async () => {
  const child = start();
  await expect(child.ask({ bytes: () => {} } as never)).rejects.toThrow('could not be cloned');
  expect(await child.ask('pid')).toBeGreaterThan(0);
});
