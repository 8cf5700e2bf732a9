// @vitest-environment jsdom

import { renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { useClosedByBack } from '../../kit/closed-by-back';
import { testRoot } from '../../root/test-root';
import { QuenloFile } from '../files/quenlo-file';
import { keepEarlyCalls } from './early-calls';

/** What each app has heard, as "handler action payload". */
let android: string[];
let ios: string[];
beforeEach(() => {
  android = [];
  ios = [];
  vi.spyOn(console, 'log').mockReturnValue();
  vi.spyOn(console, 'error').mockReturnValue();
});
afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});
const handlers = ['actionMessageHandler', 'settingsMessageHandler', 'editorMessageHandler', 'accountMessageHandler'];
const heard = (handler: string, { action, ...rest }: { action: string; payload?: unknown }) =>
  [handler.replace('MessageHandler', ''), action, ...('payload' in rest ? [JSON.stringify(rest.payload)] : [])].join(' ');
const inAndroid = () =>
  vi.stubGlobal(
    'Android',
    Object.fromEntries(handlers.map((name) => [name, (text: string) => android.push(heard(name, JSON.parse(text)))])),
  );
const inIOS = () => {
  const postTo = (name: string) => ({ postMessage: (message: { action: string }) => ios.push(heard(name, message)) });
  vi.stubGlobal('webkit', { messageHandlers: Object.fromEntries(handlers.map((name) => [name, postTo(name)])) });
};

test('the messages of both apps', () => {
  const { mobileNativeApi: api } = testRoot().root;
  const sendAll = () => {
    api.makeScreenshot(false);
    api.makeDrawing('full_page', false);
    api.makePDF();
    api.openUrl('https://a.example');
    api.requestAppInfo();
    api.onEditorFocus();
    api.onEditorBlur();
    api.didRecognizeKivo('');
    api.didRecognizeKivo('only here', 'ios');
    api.switchDarkMode(true, false);
    api.switchDarkMode(true, true);
    api.prepareForSaveFile('On sets', 'docx');
    api.logOut();
    api.openAccountPage('https://id.example/account');
    api.openOverleaf('https://files.example/a.zip');
    api.didResizeScreen(true);
    api.setMobileSystemLanguage('de');
    api.editDocumentPageDidMount();
    api.editDocumentPageWillUnmount();
  };
  sendAll();
  expect(api.isInitialized).toBe(false);
  inAndroid();
  sendAll();
  expect([api.isAndroid, api.isIOS, ios]).toEqual([true, false, []]);
  android = [];
  inIOS();
  sendAll();
  const both = [
    'action make_screenshot false',
    'action make_drawing false',
    'action make_pdf',
    'action open_url "https://a.example"',
    'settings app_info',
    'editor editorFocus true',
    'editor editorFocus false',
    'editor didRecognizeKivo ""',
    'action prepare_save_file "On sets.docx"',
    'account logout',
    'account open_account "https://id.example/account"',
    'action open_overleaf "https://files.example/a.zip"',
    'settings resize_screen true',
  ];
  expect(android.filter((message) => both.includes(message))).toEqual(both);
  expect(ios.filter((message) => both.includes(message))).toEqual(both);
  expect(android.filter((message) => !both.includes(message))).toEqual([
    'settings darkMode 1',
    'settings darkMode 0',
    'action set_system_language "de"',
  ]);
  expect(ios.filter((message) => !both.includes(message))).toEqual([
    'editor didRecognizeKivo "only here"',
    'settings darkMode true',
    'settings darkMode true',
    'editor edit_document_page_did_mount',
    'editor edit_document_page_will_unmount',
  ]);
});

test('the app learns how to read captures once the page is ready, and whenever that changes', () => {
  const { root } = testRoot();
  inAndroid();
  root.mobileNativeApi.didInitializeWebApp();
  root.settings.setDelimiterIndex(3, 'block');
  const options = (open: string, close: string) =>
    `settings change_delimiters ${JSON.stringify({
      math_inline_delimiters: ['$', '$'],
      math_display_delimiters: [open, close],
      idiomatic_eqn_arrays: true,
      ocr_version: 2,
      include_diagrams: true,
    })}`;
  expect(android).toEqual(['editor didInitializeWebApp', options('$$\n', '\n$$'), options('\\[\n', '\n\\]')]);
});

test('an error report tells who and where, and what the caller adds', () => {
  const { root } = testRoot();
  inIOS();
  root.mobileNativeApi.sendErrorToNative(new TypeError('broken'), { userName: 'x' });
  root.user.userEmail = 'ann@example.org';
  const note = new QuenloFile(root, 'note', { uuid: 'n', title: '', slug: 'on-sets-n' });
  vi.spyOn(root.uiStore, 'currentFile', 'get').mockReturnValue(note);
  root.mobileNativeApi.sendErrorToNative(new TypeError('broken'));
  const report = (extra: object) => `action send_error ${JSON.stringify({ name: 'TypeError', message: 'broken', extra })}`;
  expect(ios).toEqual([
    report({ location: 'Client', userName: 'x', userEmail: 'not logged in' }),
    report({ location: 'Client', noteUuid: 'n', note: 'on-sets-n', userName: 'Anonymous', userEmail: 'ann@example.org' }),
  ]);
});

test('the app opens the drawing dialog for the open note', () => {
  const { modal, mobileNativeApi } = testRoot().root;
  mobileNativeApi.makeDrawing();
  expect(modal).toMatchObject({ isKivoDrawOpen: true, drawingMode: 'equation', insertDrawingUponCompletion: true });
});

test('the app leads back through the page: out of the history, out of a dialog, then out of the document', async () => {
  const { root } = testRoot();
  const { uiStore } = root;
  const api = root.mobileNativeApi;
  const special = vi.spyOn(uiStore, 'backToMainViewSpecial').mockReturnValueOnce(true).mockReturnValue(false);
  const back = vi.spyOn(uiStore.screen, 'backToMainView').mockReturnValue(true);
  const asks = vi.spyOn(uiStore, 'onBackToMainViewClicked').mockResolvedValue(false);
  expect([api.backToMainView(), back.mock.calls.length]).toEqual([true, 0]);
  expect([api.backToMainView(), back.mock.calls.length]).toEqual([true, 1]);
  expect([await api.backToMainViewAsync(), asks.mock.calls.length]).toEqual([false, 1]);
  expect(special).toHaveBeenCalledTimes(3);
  expect(api.isAvailableFullPageDrawing).toBe(false);
  api.setAvailableModes({ full_page_drawing: true });
  expect(api.isAvailableFullPageDrawing).toBe(true);
  api.setAvailableModes({});
  expect(api.isAvailableFullPageDrawing).toBe(false);
});

test('back closes what lies over the page, and nothing more', async () => {
  const { root } = testRoot();
  const back = vi.spyOn(root.uiStore.screen, 'backToMainView');
  const close = vi.fn();
  const sheet = renderHook(() => useClosedByBack(true, close));
  expect([root.mobileNativeApi.backToMainView(), await root.mobileNativeApi.backToMainViewAsync()]).toEqual([true, true]);
  expect([close.mock.calls.length, back.mock.calls.length]).toEqual([2, 0]);
  sheet.unmount();
  root.mobileNativeApi.backToMainView();
  expect(back).toHaveBeenCalledOnce();
});

test('what an app sets while the application is on its way counts as soon as it is there', () => {
  keepEarlyCalls();
  NativeiOSHandler?.setSystemDefaultTheme(true);
  NativeiOSHandler?.setAvailableModes({ full_page_drawing: true });
  const { root } = testRoot();
  root.onAppConstruction();
  expect([root.settings.systemDarkMode, root.mobileNativeApi.isAvailableFullPageDrawing]).toEqual([true, true]);
  expect(NativeiOSHandler).toBe(root.mobileNativeApi);
});

/** "0" to "9" hand over that chunk, with the text "<n>" in it; "!" hands over broken text, "f" finishes. */
const handOver = (chunks: string, total = 3) => {
  const { root } = testRoot();
  inAndroid();
  const files: File[] = [];
  vi.spyOn(root.pdfs, 'pastePdf').mockImplementation(((file: File, _options: object, _name: string, done: (ok: boolean) => void) => {
    files.push(file);
    done(true);
  }) as never);
  const api = globalThis.NativeiOSHandler as NonNullable<typeof NativeiOSHandler>;
  const id = api.pdfUploadSessionCreate('Paper.pdf', total);
  expect(id).toMatch(/^upload_\d+_0\.\w+$/);
  for (const step of chunks) {
    if (step === 'f') api.pdfUploadSessionFinalize(id);
    else api.pdfUploadSessionReceiveChunk(id, step === '!' ? '%%' : btoa(`<${step}>`), Number(step) || 0);
  }
  return files;
};

test.each`
  chunks    | total | text           | told       | logged
  ${'012'}  | ${3}  | ${'<0><1><2>'} | ${[true]}  | ${[]}
  ${'012f'} | ${3}  | ${'<0><1><2>'} | ${[true]}  | ${['Session not found for combining']}
  ${'021'}  | ${3}  | ${undefined}   | ${[]}      | ${['Chunk out of order. Expected: 1, Got: 2', 'Upload session not found']}
  ${'00'}   | ${3}  | ${undefined}   | ${[]}      | ${['Chunk out of order. Expected: 1, Got: 0']}
  ${'!0'}   | ${3}  | ${undefined}   | ${[]}      | ${['Error processing PDF chunk', 'Upload session not found']}
  ${'0f'}   | ${3}  | ${undefined}   | ${[false]} | ${['Error combining PDF chunks']}
  ${'f'}    | ${0}  | ${''}          | ${[true]}  | ${[]}
`('a PDF of $total chunks, handed over as $chunks', async ({ chunks, total, text, told, logged }) => {
  const [file] = handOver(chunks, total);
  expect(await file?.text()).toBe(text);
  if (file) expect([file.name, file.type]).toEqual(['Paper.pdf.pdf', 'application/pdf']);
  expect(android).toEqual(told.map((ok: boolean) => `editor did_paste_pdf ${ok}`));
  const errors = vi.mocked(console.error).mock.calls.map(([message]) => message);
  expect(errors).toEqual(logged.map((start: string) => expect.stringContaining(start)));
});
