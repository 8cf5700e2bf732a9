import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect } from 'vitest';
import { test } from '../testing';

test('everything that the start of the page asks for answers a new account', async ({ ann }) => {
  const answers: Record<string, unknown> = {
    '/v1/health': expect.anything(),
    '/v1/user': { id: 1, username: 'ann', email: 'ann@example.org' },
    '/v1/user/interactions': { pending_interactions: [{ id: 'kivo_insertion', uuid: expect.any(String) }] },
    '/v1/folders': [],
    '/v2/notes': { notes: [expect.objectContaining({ owner: 'ann' })] },
    '/v1/kivos?folder_id=': { kivos: [], pagination: { older_query: '' } },
    '/v1/pdfs?limit=100&deleted=false': { pdfs: [], pagination: { older_query: '' } },
    '/v4/search': { searches: [] },
    '/parlith/v1/articles': { articles: [] },
    '/instance-host': { hostname: 'localhost' },
  };
  for (const [address, body] of Object.entries(answers)) expect(await ann.ask('GET', address), address).toEqual({ status: 200, body });
  const names = Object.values((await ann.ask('GET', '/v1/channel/key')).body);
  expect(names).toHaveLength(6);
  expect(names.slice(1).every((name) => String(name).endsWith('/'))).toBe(true);
});

test('guesses from one computer lock out nobody at another', async ({ platform, ann }) => {
  const signIn = async (remoteAddress: string, password: string) => {
    const payload = { email: `${ann.name}@example.org`, password };
    return (await platform.http.inject({ method: 'POST', url: '/v1/user/login', payload, remoteAddress })).statusCode;
  };
  const guesses = Array.from({ length: 6 }, (_, i) => signIn(`2001:db8:1:2::${i + 1}`, 'a guess'));
  const right = ['2001:db8:1:2:3:4:5:6', '::ffff:192.168.1.7'].map((address) => signIn(address, 'ann-secret'));
  expect(await Promise.all([...guesses, ...right])).toEqual([400, 400, 400, 400, 400, 429, 429, 200]);
});

test('a hint is shown until it is completed', async ({ ann }) => {
  const [{ uuid }] = (await ann.ask('GET', '/v1/user/interactions')).body.pending_interactions;
  expect((await ann.ask('PATCH', `/v1/user/interactions/${uuid}`, { status: 'completed' })).body).toEqual({
    message: 'updated_interaction',
  });
  expect((await ann.ask('GET', '/v1/user/interactions')).body.pending_interactions).toEqual([]);
});

test('feedback is kept with its files, whatever they are called', async ({ platform, ann }) => {
  const form = new FormData();
  form.set('text', 'It works.');
  form.set('file0', new Blob(['picture']), '../../picture.png');
  const request = new Request('http://localhost', { method: 'POST', body: form });
  const send = async (payload: Buffer) =>
    platform.http.inject({
      method: 'POST',
      url: '/v1/user/feedback',
      payload,
      headers: { authorization: ann.token, 'content-type': String(request.headers.get('content-type')) },
    });
  const body = Buffer.from(await request.arrayBuffer());
  expect((await send(body)).statusCode).toBe(200);
  const folder = join(platform.folder, 'feedback');
  const [own] = readdirSync(folder);
  expect(readFileSync(join(folder, own, '0'), 'utf8')).toBe('picture');

  const empty = Buffer.from(body.toString('latin1').replace('It works.', ' '), 'latin1');
  expect((await send(empty)).json().errors[0].id).toBe('missing_feedback_text');
  expect((await send(body.subarray(0, -20))).json().errors[0].id).toBe('invalid_multipart');
  const field = Buffer.from(
    `--${/boundary=(.*)/.exec(String(request.headers.get('content-type')))?.[1]}\r\nContent-Disposition: form-data; name="a"\r\n\r\n\r\n`,
  );
  expect((await send(Buffer.concat([...Array(30).fill(field), body]))).statusCode).toBe(413);
  expect(readdirSync(folder)).toEqual([own]);
});

test('after signing out the token opens nothing', async ({ ann }) => {
  expect((await ann.ask('POST', '/v1/user/logout', {})).body).toEqual({ message: 'user_logged_out' });
  expect(await ann.ask('GET', '/v1/user')).toMatchObject({ status: 401, body: { errors: [{ id: 'invalid_access_token' }] } });
});
