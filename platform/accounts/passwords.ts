import { randomBytes, type ScryptOptions, scrypt, timingSafeEqual } from 'node:crypto';
import { Refusal } from '../http/refusals';

// About a quarter of a second and 32 MB for each guess.
const cost = { N: 2 ** 15, r: 8, p: 3 };

const MOST_WAITING = 40;
/** Node.js has four threads for this, which also read files for everybody: one stays free for them. */
const AT_ONCE = 3;
const waiting: (() => void)[] = [];
let running = 0;
const next = () => running < AT_ONCE && waiting.shift()?.();

const derive = (password: string, salt: Buffer, options: ScryptOptions) =>
  new Promise<Buffer>((done, failed) => {
    if (waiting.length >= MOST_WAITING) throw new Refusal(429, 'too_many_sign_ins');
    waiting.push(() => {
      running++;
      scrypt(password.normalize('NFKC'), salt, 32, { ...options, maxmem: 2 ** 27 }, (error, key) => {
        running--;
        next();
        return error ? failed(error) : done(key);
      });
    });
    next();
  });

/** The cost is stored beside the hash, so that it can be raised without locking anybody out. */
export async function hashPassword(password: string): Promise<string> {
  const salt = randomBytes(16);
  const key = await derive(password, salt, cost);
  return [cost.N, cost.r, cost.p, salt.toString('base64'), key.toString('base64')].join('$');
}

export async function passwordFits(password: string, hash: string): Promise<boolean> {
  const [N, r, p, salt, key] = hash.split('$');
  const found = await derive(password, Buffer.from(salt, 'base64'), { N: Number(N), r: Number(r), p: Number(p) });
  return timingSafeEqual(found, Buffer.from(key, 'base64'));
}
