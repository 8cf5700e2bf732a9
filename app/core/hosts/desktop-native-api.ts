import { makeObservable, observableRef } from 'mobx';

type Handler = (...capture: never[]) => unknown;
interface Signal {
  connect: (handler: Handler) => void;
  disconnect: (handler: Handler) => void;
}
type Answer = (value: unknown) => void;

/** What the desktop app publishes for the page. Older versions of the app lack some of it. */
export interface DesktopChannelObject {
  makeScreenshot?: () => void;
  logOut?: () => void;
  getUserID?: (answer: Answer) => void;
  getUserName?: (answer: Answer) => void;
  getUserEmail?: (answer: Answer) => void;
  getAuthToken?: (answer: Answer) => void;
  getAppInfo?: (answer: Answer) => void;
  getAppSetting?: (key: string, byDefault: unknown, answer: Answer) => void;
  saveAppSetting?: (key: string, value: unknown) => void;
  screenshotReady?: Signal;
  drawingReady?: Signal;
}

/** The desktop app as the page sees it. Without the app, or without the member, actions do nothing and questions give no value. */
export class DesktopNativeApi {
  webChannelObject?: DesktopChannelObject = undefined;
  screenshotReadyHandler?: Handler;
  drawingReadyHandler?: Handler;

  constructor() {
    // The app connects while the page is already shown: what needs it appears then.
    makeObservable(this, { webChannelObject: observableRef });
  }

  init(object: DesktopChannelObject | undefined) {
    this.webChannelObject = object;
  }
  get isInitialized() {
    return !!this.webChannelObject;
  }

  makeScreenshot() {
    this.webChannelObject?.makeScreenshot?.();
  }
  logOut() {
    this.webChannelObject?.logOut?.();
  }
  registerScreenshotReadyHandler(handler: Handler) {
    this.screenshotReadyHandler = this.reconnect('screenshotReady', this.screenshotReadyHandler, handler);
  }
  registerDrawingReadyHandler(handler: Handler) {
    this.drawingReadyHandler = this.reconnect('drawingReady', this.drawingReadyHandler, handler);
  }

  getUserID() {
    return this.ask<string | number>('getUserID');
  }
  getUserName() {
    return this.ask<string>('getUserName');
  }
  getUserEmail() {
    return this.ask<string>('getUserEmail');
  }
  getAppInfo() {
    return this.ask<object>('getAppInfo');
  }
  /** Also an empty answer gives "Bearer ": the server refuses it, and that leads to the sign-in. */
  async getCookieToken(): Promise<string | undefined> {
    if (!this.webChannelObject?.getAuthToken) return undefined;
    return `Bearer ${(await this.ask<string>('getAuthToken')) ?? ''}`;
  }
  getAppSetting(key: string, byDefault: unknown = {}): Promise<unknown> {
    return new Promise((answer) => {
      if (this.webChannelObject?.getAppSetting) this.webChannelObject.getAppSetting(key, byDefault, answer);
      else answer(undefined);
    });
  }
  saveAppSetting(key: string, value: unknown) {
    this.webChannelObject?.saveAppSetting?.(key, value);
  }

  private ask<T>(question: 'getUserID' | 'getUserName' | 'getUserEmail' | 'getAuthToken' | 'getAppInfo'): Promise<T | undefined> {
    return new Promise((answer) => {
      const member = this.webChannelObject?.[question];
      if (member) this.webChannelObject?.[question]?.(answer as Answer);
      else answer(undefined);
    });
  }
  /** One handler for each signal, or one capture would be uploaded twice. */
  private reconnect(signal: 'screenshotReady' | 'drawingReady', before: Handler | undefined, handler: Handler) {
    const source = this.webChannelObject?.[signal];
    if (!source) return before;
    if (before) source.disconnect(before);
    source.connect(handler);
    return handler;
  }
}
