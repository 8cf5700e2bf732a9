export enum eFontType {
  normal = 'normal',
  bold = 'bold',
}

export interface FontOptions {
  font?: ArrayBuffer;
  fontBold?: ArrayBuffer;
  fontSize?: number;
  ex?: number;
  fontWeight?: eFontType | `${eFontType}`;
}

export class FontMetrics {
  loadFont(_options: FontOptions): void {}
}

export const fontMetrics = new FontMetrics();
