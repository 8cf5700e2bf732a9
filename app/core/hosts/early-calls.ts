import type { MobileNativeApi } from './mobile-native-api';

/** What the apps may set before the application is there. The other calls need an answer, or an open document. */
type Setting = 'setSystemDefaultTheme' | 'setAppSettingsLanguage' | 'setAvailableModes';

const waiting: ((api: MobileNativeApi) => void)[] = [];
const later =
  <Name extends Setting>(name: Name) =>
  (...values: Parameters<MobileNativeApi[Name]>) => {
    waiting.push((api) => (api[name] as (...given: typeof values) => void)(...values));
  };

/** Takes the calls of the apps until the application, which is large, has come. */
export function keepEarlyCalls(): void {
  const standIn: Pick<MobileNativeApi, Setting> = {
    setSystemDefaultTheme: later('setSystemDefaultTheme'),
    setAppSettingsLanguage: later('setAppSettingsLanguage'),
    setAvailableModes: later('setAvailableModes'),
  };
  globalThis.NativeiOSHandler = standIn as MobileNativeApi;
}

export function takeEarlyCalls(api: MobileNativeApi): void {
  for (const call of waiting.splice(0)) call(api);
}
