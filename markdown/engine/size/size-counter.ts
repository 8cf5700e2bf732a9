export const resetSizeCounter = (): void => {};
export const setSizeCounter = (_widthEx: number, _heightEx: number): void => {};
export const size = { widthEx: 0, heightEx: 0 };
