import { type Font, type Glyph, parse } from 'opentype.js/dist/opentype.mjs';

export enum eFontType {
  normal = 'normal',
  bold = 'bold',
}

/** The fonts that text is measured with, as the data of their files. */
export interface FontOptions {
  font?: ArrayBuffer;
  fontBold?: ArrayBuffer;
  /** In pixels. */
  fontSize?: number;
  /** Pixels in one ex of the typesetting engine. */
  ex?: number;
  fontWeight?: eFontType | `${eFontType}`;
}

/** Measures text by the widths that a font gives to its letters, without laying it out. */
export class FontMetrics {
  font?: Font;
  fontBold?: Font;
  fontSize = 16;
  ex = 8.296875;
  fontWeight = eFontType.normal;

  loadFont({ font, fontBold, fontSize = 16, ex = 8.296875, fontWeight }: FontOptions): void {
    if (!font) {
      console.warn('[FontMetrics]=> No font provided');
      return;
    }
    this.font = parse(font);
    if (fontBold) this.fontBold = parse(fontBold);
    Object.assign(this, { fontSize, ex });
    if (fontWeight === 'bold') this.fontWeight = eFontType.bold;
  }

  isFontLoaded = (): boolean => !!this.font;

  private fontFor(type: eFontType): Font {
    const isBold = type === eFontType.bold || this.fontWeight === eFontType.bold;
    return (isBold && this.fontBold) || (this.font as Font);
  }

  getGlyph = (character: string, type = eFontType.normal): Glyph => this.fontFor(type).charToGlyph(character);

  /** In pixels. */
  getWidth(text: string, type = eFontType.normal): number {
    if (!this.isFontLoaded()) {
      console.warn('[FontMetrics]=> No font loaded');
      return 0;
    }
    if (typeof text !== 'string') return 0;
    try {
      const { unitsPerEm } = this.fontFor(type);
      return [...text].reduce((width, char) => width + (this.getGlyph(char, type).advanceWidth / unitsPerEm) * this.fontSize, 0);
    } catch (error) {
      console.error('[ERROR]=>[FontMetrics.getWidth]=>', error);
      return 0;
    }
  }

  getWidthInEx(text: string, type = eFontType.normal): number {
    if (this.isFontLoaded() && this.ex) return this.getWidth(text, type) / this.ex;
    console.warn('[FontMetrics]=> No font or invalid ex value');
    return 0;
  }
}

/** A font that was loaded once serves all later renders. */
export const fontMetrics = new FontMetrics();
