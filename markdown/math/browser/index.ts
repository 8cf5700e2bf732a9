/** What a page needs beside rendered text. Loads neither the typesetting engine nor, before it is asked for, the speech engine. */
export { addAriaToMathHTML, initSpeechEngine } from '../speech';
export { installClipboardCopy } from './copy-button';
export { addContextMenuListeners, removeContextMenuListeners } from './copy-menu/listeners';
