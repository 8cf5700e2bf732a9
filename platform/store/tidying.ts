import { readdir, rm, stat } from 'node:fs/promises';
import { join } from 'node:path';
import type { FastifyInstance } from 'fastify';

const HOUR = 3_600_000;
const DAY = 24 * HOUR;

export const yesterday = () => new Date(Date.now() - DAY).toISOString();

/** Does `work` when the platform begins, and every hour. */
export function tidyHourly(http: FastifyInstance, work: () => Promise<unknown>): void {
  const tidy = () => work().catch((error) => console.error('Old files could not be deleted:', error));
  const hourly = setInterval(tidy, HOUR).unref();
  http.addHook('onReady', tidy);
  http.addHook('onClose', async () => clearInterval(hourly));
}

/**
 * Deletes what lies in a folder for a day and isn't kept: files that nobody fetched, and those whose record was never written, since
 * the platform ended between the two.
 */
export async function deleteOld(folder: string, isKept: (name: string) => boolean = () => false): Promise<void> {
  for (const name of await readdir(folder).catch(() => [])) {
    const found = isKept(name) ? undefined : await stat(join(folder, name)).catch(() => undefined);
    if (found && found.mtimeMs < Date.now() - DAY) await rm(join(folder, name), { recursive: true, force: true });
  }
}
