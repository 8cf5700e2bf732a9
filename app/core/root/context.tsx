import { createContext, useContext } from 'react';
import { RootStore } from './root-store';

/** The one root of this page, made when this module loads: before anything is shown. */
export const rootStore = new RootStore();
export const RootStoreContext = createContext(rootStore);
export const useStores = (): RootStore => useContext(RootStoreContext);
