export interface FallbackCopyOptions {
  /** Asks the user to press the keys when the page may not copy by itself. */
  message?: string;
  /** MIME type of the copy. */
  format?: string;
}

/** Copies by selecting the text in the page: older browsers and pages without HTTPS have no clipboard interface. */
function copyBySelection(text: string, { message, format = 'text/plain' }: FallbackCopyOptions): void {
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
  ((focused?.closest('[role=dialog]') as HTMLElement) ?? document.body).append(area);
  area.focus({ preventScroll: true });
  area.select();
  area.addEventListener('copy', copy);
  const copied = document.execCommand('copy');
  area.remove();
  if (focused instanceof HTMLElement) focused.focus();
  if (!copied) window.prompt(message ?? '', text);
}

/** Always resolves to true: the last resort shows the text for the user to copy. */
export async function copyTextToClipboard(text: string, options: FallbackCopyOptions = {}): Promise<true> {
  try {
    if (navigator.clipboard) {
      await navigator.clipboard.writeText(text);
      return true;
    }
  } catch (error) {
    console.warn('Unable to copy to clipboard using clipboard API', error);
  }
  try {
    copyBySelection(text, options);
  } catch (error) {
    console.warn('Unable to copy to clipboard', error);
  }
  return true;
}

/** Copying images needs items of other types than text. */
export const isClipboardImageSupported = () => !!navigator.clipboard && typeof ClipboardItem !== 'undefined';
