// The package comes without types. This is what font-metrics.ts asks of it.
declare module 'opentype.js/dist/opentype.mjs' {
  export interface Glyph {
    advanceWidth: number;
  }
  export interface Font {
    unitsPerEm: number;
    charToGlyph(character: string): Glyph;
  }
  export function parse(file: ArrayBuffer): Font;
}
