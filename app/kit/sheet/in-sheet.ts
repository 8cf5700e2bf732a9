import { createContext } from 'react';

/** What is inside stands in a sheet: a dialog that opens from there has to lie above it. */
export const InSheet = createContext(false);
