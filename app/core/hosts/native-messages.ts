import type { RecognitionOptions } from './recognition-options';

/** The names under which the mobile hosts know our messages. They are fixed: installed apps test for them. */
export enum NativeAction {
  make_screenshot = 'make_screenshot',
  make_drawing = 'make_drawing',
  make_pdf = 'make_pdf',
  open_url = 'open_url',
  app_info = 'app_info',
  editor_focus = 'editorFocus',
  did_recognize_kivo = 'didRecognizeKivo',
  did_initialize_webapp = 'didInitializeWebApp',
  dark_mode = 'darkMode',
  prepare_save_file = 'prepare_save_file',
  logout = 'logout',
  open_account = 'open_account',
  open_overleaf = 'open_overleaf',
  did_paste_pdf = 'did_paste_pdf',
  resize_screen = 'resize_screen',
  change_delimiters = 'change_delimiters',
  send_error = 'send_error',
  set_system_language = 'set_system_language',
  edit_document_page_will_unmount = 'edit_document_page_will_unmount',
  edit_document_page_did_mount = 'edit_document_page_did_mount',
  copy_image_to_clipboard = 'copy_image_to_clipboard',
}

export interface NativeMessage {
  action: NativeAction;
  payload?: unknown;
}

export type NativeHandler = 'actionMessageHandler' | 'settingsMessageHandler' | 'editorMessageHandler' | 'accountMessageHandler';

export interface NativeErrorReport {
  name: string;
  message: string;
  extra: Record<string, unknown>;
}

/** The messages that both mobile hosts take. Each host adds its way of sending, and what it alone understands. */
export abstract class NativeTransport {
  abstract get isInitialized(): boolean;
  protected abstract post(handler: NativeHandler, message: NativeMessage): void;

  /** A message without a payload has no such member at all. */
  protected send(handler: NativeHandler, action: NativeAction, ...payload: [unknown?]) {
    this.post(handler, payload.length ? { action, payload: payload[0] } : { action });
  }

  makeScreenshot(flag: boolean) {
    this.send('actionMessageHandler', NativeAction.make_screenshot, flag);
  }
  makeFullPageDrawing(insert: boolean) {
    this.send('actionMessageHandler', NativeAction.make_drawing, insert);
  }
  makePDF() {
    this.send('actionMessageHandler', NativeAction.make_pdf);
  }
  openUrl(url: string) {
    this.send('actionMessageHandler', NativeAction.open_url, url);
  }
  prepareForSaveFile(fileName: string) {
    this.send('actionMessageHandler', NativeAction.prepare_save_file, fileName);
  }
  openOverleaf(url: string) {
    this.send('actionMessageHandler', NativeAction.open_overleaf, url);
  }
  sendErrorToNative(report: NativeErrorReport) {
    this.send('actionMessageHandler', NativeAction.send_error, report);
  }
  requestAppInfo() {
    this.send('settingsMessageHandler', NativeAction.app_info);
  }
  didResizeScreen(isSmall: boolean) {
    this.send('settingsMessageHandler', NativeAction.resize_screen, isSmall);
  }
  changeConfigSettings(options: RecognitionOptions) {
    this.send('settingsMessageHandler', NativeAction.change_delimiters, options);
  }
  onEditorFocus() {
    this.send('editorMessageHandler', NativeAction.editor_focus, true);
  }
  onEditorBlur() {
    this.send('editorMessageHandler', NativeAction.editor_focus, false);
  }
  didRecognizeKivo(message: string) {
    this.send('editorMessageHandler', NativeAction.did_recognize_kivo, message);
  }
  didInitializeWebApp() {
    this.send('editorMessageHandler', NativeAction.did_initialize_webapp);
  }
  didPastePDF(ok: boolean) {
    this.send('editorMessageHandler', NativeAction.did_paste_pdf, ok);
  }
  logOut() {
    this.send('accountMessageHandler', NativeAction.logout);
  }
  openAccountPage(url: string) {
    this.send('accountMessageHandler', NativeAction.open_account, url);
  }
}
