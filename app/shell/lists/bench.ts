import type { Page } from 'playwright-core';
import { build, type Rolldown } from 'vite';
import { openBrowser, previewOf } from '../../../e2e/browser';
import { signUp, startPlatform } from '../../../e2e/platform';

const notes = 10_000;
const folders = 30;
const rounds = 7;

interface TraceEvent {
  name: string;
  cat: string;
  pid: number;
  tid: number;
  /** Time on the processor, in microseconds: what other programs do doesn't count. */
  tdur?: number;
}

/** For how many milliseconds the longest task of an action keeps the page from answering. */
async function longestTask(page: Page, act: () => Promise<unknown>): Promise<number> {
  const browser = page.context().browser();
  await browser?.startTracing(page, { categories: ['toplevel', 'blink.user_timing'] });
  await page.evaluate(() => performance.mark('here'));
  await act();
  await page.waitForTimeout(300);
  const { traceEvents } = JSON.parse(String(await browser?.stopTracing())) as { traceEvents: TraceEvent[] };
  const { pid, tid } = traceEvents.find(({ name }) => name === 'here') as TraceEvent;
  const tasks = traceEvents.filter((event) => event.pid === pid && event.tid === tid && event.name === 'ThreadControllerImpl::RunTask');
  return Math.max(...tasks.map(({ tdur = 0 }) => tdur / 1000));
}
const median = (values: number[]) => values.sort((a, b) => a - b)[Math.floor(values.length / 2)];

async function bareListScript(): Promise<string> {
  const built = (await build({
    configFile: false,
    logLevel: 'error',
    define: { 'process.env.NODE_ENV': '"production"' },
    build: { write: false, lib: { entry: 'app/shell/lists/bench-yardstick.tsx', formats: ['iife'], name: 'yardstick' } },
  })) as Rolldown.RolldownOutput[];
  return built[0].output[0].code;
}

/** What a person waits for in the lists of a large library, beside a bare list that shows as many rows. */
export async function bench() {
  await build({ logLevel: 'error' });
  const [platform, browser, bareList] = [await startPlatform(), await openBrowser(), await bareListScript()];
  try {
    const ann = await signUp(platform.address, 'ann');
    for (let n = 0; n < folders; n++) await ann.ask('POST', '/v1/folders', { folder_name: `Folder_${n}` });
    const titles = Array.from({ length: notes }, (_, n) => `${['Heat', 'Wave', 'Ring', 'Group'][n % 4]} ${n}`);
    for (let n = 0; n < notes; n += 100) await Promise.all(titles.slice(n, n + 100).map((title) => ann.write(title, title)));

    const bare = await browser.visit();
    await bare.addScriptTag({ content: bareList });
    const showBare = (rows: string[]) => {
      const { showBareList } = (window as unknown as { yardstick: typeof import('./bench-yardstick') }).yardstick;
      setTimeout(showBareList(rows), 100);
    };
    const yardsticks: number[] = [];
    for (let round = 0; round < rounds; round++) yardsticks.push(await longestTask(bare, () => bare.evaluate(showBare, titles)));
    const yardstick = median(yardsticks);

    const page = await browser.visit(ann.cookies);
    await page.goto(platform.address);
    // Before the home page is there the notes stand open, and a click on their tab would close them.
    await page.getByRole('heading', { name: 'Start Uploading' }).waitFor();
    const tab = (name: string) => () => page.getByRole('navigation', { name: 'Main' }).getByRole('button', { name, exact: true }).click();
    await tab('Notes')();
    const rows = page.locator('#sidebar').getByRole('listitem');
    await rows.first().click();
    await previewOf(page).locator('> *').first().waitFor();
    const press = (name: string) => () => page.locator('#sidebar').getByRole('button', { name, exact: true }).click();
    const found = new Map<string, number[]>();
    const measure = async (name: string, act: () => Promise<unknown>) => {
      found.set(name, [...(found.get(name) ?? []), await longestTask(page, act)]);
    };
    for (let round = 0; round < rounds; round++) {
      await measure('the files open', tab('Files'));
      // From the third letter on names are looked through, and most rows change.
      await page.locator('#search-input-box').fill('wa');
      await measure('the third letter of a name', () => page.keyboard.press('v'));
      await page.locator('#search-input-box').fill('');
      await measure('a selection starts', press('Selection mode'));
      await measure('one more is selected', () => rows.nth(8).click());
      await press('Cancel')();
      await measure('the notes open', tab('Notes'));
      await measure('a note opens', () => rows.nth(3 + round).click());
    }
    return [...found].map(([name, values]) => {
      const value = median(values);
      return { name: `${name}, 10,000 notes, longest task, ms (goal 50)`, value, yardstick, ratio: value / yardstick };
    });
  } finally {
    await browser.close();
    await platform.stop();
  }
}
