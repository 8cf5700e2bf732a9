import { randomBytes, type ScryptOptions, scrypt, timingSafeEqual } from 'node:crypto';
import { Refusal } from '../http/refusals';

// About a quarter of a second and 32 MB for each guess.
const cost = { N: 2 ** 15, r: 8, p: 3 };

const MOST_WAITING = 40;
/** Node.js has four threads for this, which also read files for everybody: one stays free for them. */
const AT_ONCE = 3;
/**
 * Whoever has an account comes first. Anybody can send any number of sign-ins for accounts that don't exist, and of new accounts; for
 * those that exist, wrong guesses soon have to wait.
 */
const waiting = { user: [] as (() => void)[], stranger: [] as (() => void)[] };
export type Guest = keyof typeof waiting;
let running = 0;
const next = () => running < AT_ONCE && (waiting.user.shift() ?? waiting.stranger.shift())?.();

export function needRoom(guest: Guest): void {
  if (waiting[guest].length >= MOST_WAITING) throw new Refusal(429, 'too_many_sign_ins');
}

const derive = (guest: Guest, password: string, salt: Buffer, options: ScryptOptions) =>
  new Promise<Buffer>((done, failed) => {
    needRoom(guest);
    waiting[guest].push(() => {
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
export async function hashPassword(password: string, guest: Guest): Promise<string> {
  const salt = randomBytes(16);
  const key = await derive(guest, password, salt, cost);
  return [cost.N, cost.r, cost.p, salt.toString('base64'), key.toString('base64')].join('$');
}

// Compared with when there is no such account, so that the time of the answer doesn't tell.
const nobody = hashPassword('nobody', 'stranger');

/** Whether the password has that hash; without one, no password fits. */
export async function passwordFits(password: string, hash: string | undefined): Promise<boolean> {
  const [N, r, p, salt, key] = (hash ?? (await nobody)).split('$');
  const found = await derive(hash ? 'user' : 'stranger', password, Buffer.from(salt, 'base64'), {
    N: Number(N),
    r: Number(r),
    p: Number(p),
  });
  return !!hash && timingSafeEqual(found, Buffer.from(key, 'base64'));
}
