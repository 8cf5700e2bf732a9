import { generateHtmlPage, serifFontsAddress } from 'markdown/page';
import { downloadBlob } from '../../core/util/downloads';
import type { RootStore } from '../../root/root-store';
import type { ExportReply, ExportStyleReply } from '../worker/protocol';

/** Saves rendered text as an HTML file that needs nothing else but its fonts. */
export function saveStandaloneHtmlPage(title: string, html: string, styles: string): void {
  const page = generateHtmlPage(title, html, `<style>${styles}</style>`, `<link rel="stylesheet" href="${serifFontsAddress}">`);
  downloadBlob(page, 'text/html', `${title}.html`);
}

/** An export that failed is reported: an empty page would look like a finished export. */
export function saveExportedPdfText({ errors, preview }: RootStore, { html, styles, dataInput, errMessage }: ExportReply): void {
  if (errMessage) errors.errorMessage(new Error(errMessage));
  else saveStandaloneHtmlPage(dataInput.title, preview.addSpeech(html), styles);
}

export function saveExportedDocument({ conversionNotification }: RootStore, { styles, dataInput, errMessage }: ExportStyleReply): void {
  const { title, html } = dataInput;
  const conversion = { ...(dataInput.conversion as object), status: errMessage ? 'error' : 'completed' };
  conversionNotification.changeNotificationStatus(conversion);
  if (!errMessage) saveStandaloneHtmlPage(title, html, styles);
}
