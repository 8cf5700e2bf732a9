import { randomUUID } from 'node:crypto';
import type { Change } from '../channels/changes';
import { Refusal } from '../http/refusals';
import { createNote } from '../notes/creation';
import type { Store } from '../store/store';
import { templates } from '../templates/templates';
import type { Attempts } from './attempts';
import { hashPassword, passwordFits } from './passwords';
import { openSignIn, type SignedIn } from './sign-ins';
import { usernameFault } from './usernames';

export const SHORTEST_PASSWORD = 8;
const LONGEST_PASSWORD = 1000;

export const normalEmail = (text: string) => text.trim().toLowerCase();
export const isEmail = (text: string) => text.length <= 254 && /^[^\s@]+@[^\s@]+$/.test(text);

const isPassword = (text: string) => text.length >= SHORTEST_PASSWORD && text.length <= LONGEST_PASSWORD;

/** Makes an account with its first note, and signs it in. */
export async function signUp(store: Store, change: Change, given: { username: string; email: string; password: string }): Promise<string> {
  const username = given.username.trim();
  const email = normalEmail(given.email);
  // All at once: the browser shows the form again without its password each time.
  const faults = [usernameFault(username), !isEmail(email) && 'invalid_email', !isPassword(given.password) && 'invalid_password'] as const;
  const found = faults.filter((fault) => !!fault);
  if (found.length) throw new Refusal(400, ...found);
  const password = await hashPassword(given.password);
  return change((announce) => {
    if (store.get('SELECT 1 FROM users WHERE username = :username', { username })) throw new Refusal(400, 'username_already_exists');
    if (store.get('SELECT 1 FROM users WHERE email = :email', { email })) throw new Refusal(400, 'email_already_exists');
    const now = new Date().toISOString();
    const { id } = store.run('INSERT INTO users (username, email, password, created_at) VALUES (:username, :email, :password, :now)', {
      username,
      email,
      password,
      now,
    });
    store.run("INSERT INTO interactions (uuid, user_id, kind) VALUES (:uuid, :id, 'kivo_insertion')", { uuid: randomUUID(), id });
    const uuid = randomUUID();
    const content = templates.get('first-note') ?? '';
    createNote(store, announce, id, { uuid, title: 'Welcome to Kivo', slug: `welcome-to-kivo-${uuid}`, content });
    return openSignIn(store, id);
  });
}

// Compared with when there is no such account, so that the time of the answer doesn't tell.
const nobody = hashPassword('nobody');

/** The id of the account that the password opens. An unknown address and a wrong password are refused alike. */
async function needRightPassword(store: Store, attempts: Attempts, email: string, password: string): Promise<number> {
  if (attempts.begin(email)) throw new Refusal(429, 'too_many_attempts');
  const user = store.get<{ id: number; password: string }>('SELECT id, password FROM users WHERE email = :email', { email });
  const fits = await passwordFits(password, user?.password ?? (await nobody));
  if (!user || !fits) throw new Refusal(400, 'incorrect_password');
  attempts.succeeded(email);
  return user.id;
}

/** Gives a token. */
export const signIn = async (store: Store, attempts: Attempts, email: string, password: string): Promise<string> =>
  openSignIn(store, await needRightPassword(store, attempts, normalEmail(email), password));

/** Signs out all other devices, since another person may have known the password, and gives their sign-ins. */
export async function changePassword(store: Store, attempts: Attempts, user: SignedIn, password: string, next: string): Promise<number[]> {
  if (!isPassword(next)) throw new Refusal(400, 'invalid_password');
  const id = await needRightPassword(store, attempts, user.email, password);
  const hash = await hashPassword(next);
  return store.transaction(() => {
    store.run('UPDATE users SET password = :hash WHERE id = :id', { id, hash });
    const ended = store.all<{ id: number }>('DELETE FROM sign_ins WHERE user_id = :id AND id <> :signInId RETURNING id', {
      id,
      signInId: user.signInId,
    });
    return ended.map((signIn) => signIn.id);
  });
}
