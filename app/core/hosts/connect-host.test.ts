// @vitest-environment jsdom
import { autorun } from 'mobx';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { testRoot } from '../../root/test-root';

interface Message {
  type: number;
  id?: number;
  object?: string;
  method?: number;
  signal?: number;
  args?: unknown[];
}

/** A desktop app that publishes two objects, and answers what it is asked. */
function desktopApp(answers: Record<string, unknown> = {}) {
  const methods = ['getAuthToken', 'getAppInfo', 'getAppSetting', 'makeScreenshot'];
  const calls: string[] = [];
  const listening = new Set<number>();
  const transport = {
    onmessage: null as ((event: { data: string }) => void) | null,
    send(text: string) {
      const { type, id, method = 0, signal = 0, args = [] } = JSON.parse(text) as Message;
      const answer = (data: unknown) => queueMicrotask(() => this.onmessage?.({ data: JSON.stringify({ type: 10, id, data }) }));
      if (type === 3)
        answer({
          nativeApi: {
            methods: methods.map((name, index) => [name, index]),
            signals: [
              ['screenshotReady', 5],
              ['drawingReady', 6],
            ],
          },
          offlineNotesApi: { methods: [['saveNote', 0]] },
        });
      if (type === 6) {
        calls.push([methods[method], ...args].join(' '));
        answer(answers[methods[method]]);
      }
      if (type === 7) listening.add(signal);
      if (type === 8) listening.delete(signal);
    },
  };
  const emit = (signal: number, ...args: unknown[]) =>
    listening.has(signal) && transport.onmessage?.({ data: JSON.stringify({ type: 1, object: 'nativeApi', signal, args }) });
  vi.stubGlobal('qt', { webChannelTransport: transport });
  return { calls, emit };
}

beforeEach(() => {
  vi.spyOn(console, 'log').mockReturnValue();
});
afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

test('the desktop app signs in with its own token, and its captures are uploaded once', async () => {
  const app = desktopApp({ getAuthToken: 'desktop', getAppInfo: { version: 3 } });
  const { root } = testRoot();
  const shown: boolean[] = [];
  autorun(() => shown.push(root.nativeApi.isInitialized));
  const upload = vi.spyOn(root.kivos, 'uploadScreenshotMultipart').mockResolvedValue(undefined as never);
  const add = vi.spyOn(root.kivos, 'addDrawing').mockReturnValue(undefined as never);
  root.initNativeFeatures();
  await vi.waitFor(() => expect(root.auth.token).toBe('Bearer desktop'));
  expect(console.log).toHaveBeenCalledWith('Native app info:', '{"version":3}');
  expect(shown).toEqual([false, true]);

  app.emit(5, 'data:image/jpeg;base64,AA==', 'more');
  app.emit(6, { id: 'k' });
  expect([upload.mock.calls, add.mock.calls]).toEqual([[['data:image/jpeg;base64,AA==']], [[{ id: 'k' }]]]);
  const other = vi.fn();
  root.nativeApi.registerScreenshotReadyHandler(other);
  app.emit(5, 'second');
  expect([upload.mock.calls.length, other.mock.calls]).toEqual([1, [['second']]]);
  root.nativeApi.makeScreenshot();
  expect(app.calls).toContain('makeScreenshot');
});

test("a signed-in user's own token stays", async () => {
  const app = desktopApp();
  const { root } = testRoot({ userName: 'ann' });
  root.initNativeFeatures();
  await vi.waitFor(() => expect(app.calls).toContain('getAppSetting WidgetMode 0'));
  expect([root.auth.token, app.calls.includes('getAuthToken')]).toEqual(['Bearer test', false]);
});

test('without an app nothing happens, and nothing is asked', async () => {
  const { root } = testRoot();
  root.initNativeFeatures();
  expect(await Promise.all([root.nativeApi.getUserID(), root.nativeApi.getCookieToken(), root.nativeApi.getAppSetting('x')])).toEqual([
    undefined,
    undefined,
    undefined,
  ]);
  expect(root.offlineNotesApi.saveNote({ uuid: 'n', title: '', slug: 'n' })).toBe(false);
  const saveNote = vi.fn();
  root.offlineNotesApi.init({ saveNote });
  expect([root.offlineNotesApi.saveNote({ uuid: 'n', title: '', slug: '' }), saveNote.mock.calls.length]).toEqual([false, 0]);
});
