export { newTheoremBlock } from './declaration-block';
export { newCommandQedSymbol, newTheorem, setCounterTheorem, theoremStyle } from './declarations';
export { BeginProof } from './proof-rule';
export { theoremRenderers } from './render-theorems';
export { BeginTheorem } from './theorem-rule';
