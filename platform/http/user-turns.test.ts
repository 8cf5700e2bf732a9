import { expect } from 'vitest';
import { test } from '../testing';

const note = { title: 'Long', slug: 'long', content: 'a'.repeat(1_000_000) };

test.for(['GET', 'POST'] as const)(
  'others are answered between the %s requests that somebody sends at once',
  async (method, { ann, bob }) => {
    const { uuid } = (await ann.ask('POST', '/v2/notes', note)).body;
    const once = () => (method === 'GET' ? ann.ask('GET', `/v3/notes/${uuid}`) : ann.ask('POST', '/v2/notes', note));
    let answered = 0;
    const many = Array.from({ length: 40 }, () => once().then(() => answered++));
    for (let i = 0; i < 3; i++) await bob.ask('GET', '/v2/notes');
    expect(answered).toBeLessThan(20);
    await Promise.all(many);
  },
);
