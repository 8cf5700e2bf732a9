/** The size of the text rendered last, in ex: as wide as its widest line, as high as all of them. */
export const size = { widthEx: 0, heightEx: 0 };

export function resetSizeCounter(): void {
  size.widthEx = 0;
  size.heightEx = 0;
}

export function setSizeCounter(widthEx: number, heightEx: number): void {
  size.widthEx = Math.max(size.widthEx, widthEx);
  size.heightEx += heightEx;
}
