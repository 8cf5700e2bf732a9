import { NativeAction, type NativeHandler, type NativeMessage, NativeTransport } from './native-messages';

declare global {
  var webkit: { messageHandlers?: Partial<Record<NativeHandler, { postMessage: (message: NativeMessage) => void }>> } | undefined;
}

/** The iOS app takes each message as an object. */
export class IosNativeApi extends NativeTransport {
  get isInitialized() {
    return !!globalThis.webkit?.messageHandlers?.actionMessageHandler;
  }
  protected post(handler: NativeHandler, message: NativeMessage) {
    globalThis.webkit?.messageHandlers?.[handler]?.postMessage(message);
  }

  switchDarkMode(dark: boolean) {
    this.send('settingsMessageHandler', NativeAction.dark_mode, dark);
  }
  editDocumentPageDidMount() {
    this.send('editorMessageHandler', NativeAction.edit_document_page_did_mount);
  }
  editDocumentPageWillUnmount() {
    this.send('editorMessageHandler', NativeAction.edit_document_page_will_unmount);
  }
}
