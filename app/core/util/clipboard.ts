import { focusAgain } from '../../kit/focus';

export interface FallbackCopyOptions {
  /** Asks the user to press the keys when the page may not copy by itself. */
  message?: string;
  /** MIME type of the copy. */
  format?: string;
}

/** Copies by selecting the text in the page: older browsers and pages without HTTPS have no clipboard interface. */
function copyBySelection(text: string, format = 'text/plain'): boolean {
  const area = document.createElement('textarea');
  area.value = text;
  area.setAttribute('readonly', '');
  Object.assign(area.style, { position: 'fixed', top: '0', opacity: '0' });
  const focused = document.activeElement;
  const copy = (event: ClipboardEvent) => {
    event.preventDefault();
    event.stopPropagation();
    event.clipboardData?.setData('text/plain', text);
    if (format !== 'text/plain') event.clipboardData?.setData(format, text);
  };
  // A dialog keeps the focus inside itself, and with it the selection.
  ((focused?.closest('[role$=dialog]') as HTMLElement) ?? document.body).append(area);
  area.focus({ preventScroll: true });
  area.select();
  area.addEventListener('copy', copy);
  const copied = document.execCommand('copy');
  area.remove();
  if (focused instanceof HTMLElement) focusAgain(focused);
  return copied;
}

/** For copies that nobody has asked for. False when the browser refuses, as some do unless a click or key has come just before. */
export async function tryToCopyText(text: string, format?: string): Promise<boolean> {
  try {
    if (navigator.clipboard) {
      await navigator.clipboard.writeText(text);
      return true;
    }
  } catch (error) {
    console.warn('Unable to copy to clipboard using clipboard API', error);
  }
  try {
    return copyBySelection(text, format);
  } catch (error) {
    console.warn('Unable to copy to clipboard', error);
    return false;
  }
}

/** Always resolves to true: the last resort shows the text for the user to copy. */
export async function copyTextToClipboard(text: string, { message = '', format }: FallbackCopyOptions = {}): Promise<true> {
  if (!(await tryToCopyText(text, format))) window.prompt(message, text);
  return true;
}

/**
 * Copies a text that is still to come, and rejects when it doesn't. The clipboard is asked at once: after a request some
 * browsers no longer count the click.
 */
export async function copyComingText(text: Promise<string>): Promise<void> {
  try {
    if (isClipboardImageSupported()) {
      const type = 'text/plain';
      await navigator.clipboard.write([new ClipboardItem({ [type]: text.then((known) => new Blob([known], { type })) })]);
      return;
    }
  } catch (error) {
    console.warn('Unable to copy to clipboard using clipboard API', error);
  }
  await copyTextToClipboard(await text);
}

/** Copying images needs items of other types than text. */
export const isClipboardImageSupported = () => !!navigator.clipboard && typeof ClipboardItem !== 'undefined';
