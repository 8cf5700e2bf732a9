import { createContext, useContext } from 'react';
import type { RootStore } from '../root/root-store';

/** Filled in root/page.tsx with the one root of this page. */
export const RootStoreContext = createContext<RootStore | undefined>(undefined);
export const useStores = (): RootStore => useContext(RootStoreContext) as RootStore;
