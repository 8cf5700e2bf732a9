import { rmSync } from 'node:fs';
import { afterAll, expect, test } from 'vitest';
import { signUp, startPlatform } from '../e2e/platform';

type Platform = Awaited<ReturnType<typeof startPlatform>>;
const started: Platform[] = [];
afterAll(async () => {
  for (const { stop, data } of started) {
    await stop('SIGKILL');
    rmSync(data, { recursive: true, force: true });
  }
});
const start = async (folder: { data?: string } = {}) => {
  const platform = await startPlatform(folder);
  started.push(platform);
  return platform;
};

test('an answered save outlives a killed platform, and the sign-in too', async () => {
  const platform = await start();
  const ann = await signUp(platform.address, 'ann');
  const { uuid } = (await ann.ask('POST', '/v2/notes', { title: 'Kept', slug: 'kept' })).body;
  for (let version = 1; version <= 2; version++) {
    await ann.ask('PATCH', `/v2/notes/${uuid}/content`, { content: `text ${version}`, last_version: version });
    await platform.restart();
    expect((await ann.ask('GET', `/v3/notes/${uuid}`)).body).toMatchObject({ content: `text ${version}`, version: version + 1 });
  }
  expect(await platform.stop()).toBe(0);
  expect(platform.errors()).toBe('');
});

test('two platforms never share a data folder', async () => {
  const first = await start();
  await expect(start({ data: first.data })).rejects.toThrow(/Another Kivo platform already works with the data/);
  expect((await fetch(`${first.address}/v1/health`)).status).toBe(200);
});
