import { QuenloMarkdownModel } from 'markdown';
import type { PreviewStyles } from './protocol';

export function getPreviewStyles(): PreviewStyles | null {
  try {
    const mathEngineStyle = QuenloMarkdownModel.getMathEngineStyle();
    return { mathEngineStyle, qmdStyle: QuenloMarkdownModel.getQuenloStyleOnly().slice(mathEngineStyle.length) };
  } catch (error) {
    console.error(error);
    return null;
  }
}

export const getExportStyles = (hidePageBreaks = false): string =>
  QuenloMarkdownModel.getQuenloStyle(true) + (hidePageBreaks ? '.page-break { display: none !important; }' : '');
