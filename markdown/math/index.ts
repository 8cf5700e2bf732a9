/** The face of the maths layer. */
export { checkFormula } from './check-formula';
export { mdPluginMathEngine } from './plugin';
export { MathEngine, OuterHTML } from './typeset/facade';
