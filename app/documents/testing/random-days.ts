import { appHistory } from '../../core/router/app-history';
import { noReply, refusal } from '../../root/test-root';
import type { CurrentDataStore } from '../open/current-data-store';
import type { FakeEditor } from './fake-editor';
import type { Line } from './fake-notes';

/** Numbers from 0 to 1, the same ones for the same seed. */
export function randomNumbers(seed: number) {
  let state = seed;
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let t = Math.imul(state ^ (state >>> 15), 1 | state);
    t = (t + Math.imul(t ^ (t >>> 7), 61 | t)) ^ t;
    return ((t ^ (t >>> 14)) >>> 0) / 2 ** 32;
  };
}

/** All words that are typed have the form DOCUMENT:COUNT. */
export const wordsOf = (text: string): string[] => text.match(/[\w-]+:\d+/g) ?? [];

/** Requests and answers are late or lost now and then, until the line is good. */
export function badLine(random: () => number, tell: (event: string) => void) {
  const line = { isGood: false, carry: undefined as unknown as Line };
  line.carry = async ({ name: request, body }, answer) => {
    const { last_version = '' } = (body ?? {}) as { last_version?: number };
    const name = `${request} ${last_version}`;
    const wait = () => line.isGood || new Promise((done) => setTimeout(done, random() * 5000));
    const fate = line.isGood ? 1 : random();
    await wait();
    if (fate < 0.12) {
      tell(`${name} fails`);
      return fate < 0.08 ? noReply() : refusal(503);
    }
    const given = answer();
    tell(`${name} arrives`);
    await wait();
    tell(`${name} ${fate < 0.2 ? 'stays without its answer' : 'is answered'}`);
    return fate < 0.2 ? noReply() : given;
  };
  return line;
}

/** What the router and the pages do when the address changes. */
export function pagesOf(currentData: CurrentDataStore, editor: FakeEditor) {
  let shown = appHistory.address();
  return () => {
    const before = shown;
    shown = appHistory.address();
    if (shown === before) return;
    const [, , kind, id, view] = shown.split('/');
    const wasEditor = before.endsWith('/edit');
    if (view === 'edit') {
      if (wasEditor) return currentData.openDocumentForEdit(id, kind === 'articles');
      editor.mount();
      return currentData.fetchDocumentForEdit(kind === 'articles', id);
    }
    if (wasEditor) currentData.clearCurrentData();
    currentData.saveContentToLocalStorage();
    currentData.getNoteForPreviewPage('ann', id);
  };
}
