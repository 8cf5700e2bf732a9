import type { RootStore } from '../../root/root-store';
import type { DesktopChannelObject } from './desktop-native-api';
import type { OfflineNotesObject } from './offline-notes-api';
import { openWebChannel, type WebChannelTransport } from './web-channel';

declare global {
  /** The desktop app's way into the page. */
  var qt: { webChannelTransport: WebChannelTransport } | undefined;
}

/** Connects the page with the app around it. In a plain browser there is none. */
export function connectHost(rootStore: RootStore): void {
  if (!rootStore.uiStore.isRunningInNativeApp()) return;
  if (globalThis.qt) connectDesktop(rootStore, globalThis.qt.webChannelTransport).catch(rootStore.errors.errorMessage);
  else connectMobile(rootStore);
}

async function connectDesktop(rootStore: RootStore, transport: WebChannelTransport) {
  const { auth, kivos, nativeApi, offlineNotesApi, settings, uiStore } = rootStore;
  const objects = await openWebChannel(transport);

  nativeApi.init(objects.nativeApi as DesktopChannelObject | undefined);
  nativeApi.registerScreenshotReadyHandler((image: string) => {
    const { screen } = uiStore;
    const listIsInSight = screen.isSmallScreen && !screen.sidebarTabsClosed;
    if (listIsInSight) screen.setActiveTabKivos();
    kivos.setAutoOpenKivo(listIsInSight);
    kivos.uploadScreenshotMultipart(image);
  });
  nativeApi.registerDrawingReadyHandler((...drawing: Parameters<typeof kivos.addDrawing>) => kivos.addDrawing(...drawing));
  offlineNotesApi.init(objects.offlineNotesApi as OfflineNotesObject | undefined);

  nativeApi.getAppInfo().then((info) => console.log('Native app info:', JSON.stringify(info)));
  if (!auth.isLoggedIn) auth.setToken(await nativeApi.getCookieToken());
  await settings.initNativeApiFeatures();
}

function connectMobile({ kivos, mobileNativeApi }: RootStore) {
  const upload = (...capture: Parameters<typeof kivos.uploadScreenshot>) => kivos.uploadScreenshot(...capture);
  mobileNativeApi.registerScreenshotReadyHandler(upload);
  mobileNativeApi.registerDrawingReadyHandler(upload);
  mobileNativeApi.registerKivoReadyHandler((...drawing: Parameters<typeof kivos.addDrawing>) => kivos.addDrawing(...drawing));
  mobileNativeApi.requestAppInfo();
}
