export const resetTextCounter = (): void => {};
export const resetCounter = (): void => resetTextCounter();
export const setTextCounterSection = (_name: string, _value: number): void => {};
