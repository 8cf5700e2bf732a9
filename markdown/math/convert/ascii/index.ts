export type { AsciiData } from './data';
export type { OptionAscii } from './options';
export { envArraysShouldBeFlattenInTSV } from './tables';
export { SerializedAsciiVisitor } from './visitor';
