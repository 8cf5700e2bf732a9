import { decline, type Parser } from '../../engine/framework';

export const BeginTheorem = decline;
export const BeginProof = decline;
export const newTheoremBlock = decline;
export const theoremStyle = decline;
export const newTheorem = decline;
export const setCounterTheorem = decline;
export const newCommandQedSymbol = decline;
export const resetTheoremEnvironments = (): void => {};
export const renderTheorems = (_parser: Parser): void => {};
