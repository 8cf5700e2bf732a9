import type { RootStore } from '../core/root/root-store';

// Stands in until the documents' own stores are there.
// biome-ignore lint/suspicious/noExplicitAny: goes with this file.
export const CurrentDataStore: any = class {
  documentSaveState = 'clean';
  constructor(readonly rootStore: RootStore) {}
};
// biome-ignore lint/suspicious/noExplicitAny: goes with this file.
export const RevisionUIStore: any = class {
  constructor(readonly rootStore: RootStore) {}
};
// biome-ignore lint/suspicious/noExplicitAny: goes with this file.
export type CurrentDataStore = any;
// biome-ignore lint/suspicious/noExplicitAny: goes with this file.
export type RevisionUIStore = any;
