import { createContext, type ReactNode, useContext, useMemo, useReducer } from 'react';
import { SheetFrame } from './sheet-frame';
import { type SheetSpec, sheetStack } from './sheet-stack';

export type { SheetSpec } from './sheet-stack';

interface Sheets {
  sheets: SheetSpec[];
  show: (sheet: SheetSpec) => void;
  closeAll: () => void;
  closeLatest: () => void;
  closeByUUID: (uuid: string) => void;
}

let made = 0;
const SheetsContext = createContext<Sheets>({
  sheets: [],
  show: () => {},
  closeAll: () => {},
  closeLatest: () => {},
  closeByUUID: () => {},
});

/** Draws the stack of bottom sheets after its children, so that every sheet lies above the application. */
export function ActionSheetProvider({ children }: { children: ReactNode }) {
  const [sheets, dispatch] = useReducer(sheetStack, []);
  const value = useMemo(
    () => ({
      sheets,
      show: (sheet: SheetSpec) => dispatch({ type: 'ADD_SHEET', sheet: { ...sheet, uuid: sheet.uuid ?? `sheet-${++made}` } }),
      closeAll: () => dispatch({ type: 'CLEAR_SHEETS' }),
      closeLatest: () => dispatch({ type: 'CLOSE_LATEST' }),
      closeByUUID: (uuid: string) => dispatch({ type: 'CLOSE_BY_UUID', uuid }),
    }),
    [sheets],
  );
  return (
    <SheetsContext value={value}>
      <div style={{ display: 'contents' }} inert={sheets.length > 0}>
        {children}
      </div>
      {sheets.map((sheet) => (
        <SheetFrame key={sheet.uuid} sheet={sheet} />
      ))}
    </SheetsContext>
  );
}

export const useSheets = () => useContext(SheetsContext);

/** For sheets of menu items. */
export function useActionSheet() {
  const { sheets, show, closeAll, closeLatest } = useSheets();
  return {
    lowestSheet: sheets.at(0),
    showActionSheet: (sheet: SheetSpec) => show({ ...sheet, uuid: undefined }),
    closeActionSheet: closeAll,
    closeLatestActionSheet: closeLatest,
  };
}

/** For sheets with content of their own. */
export function useCustomSheet() {
  const { show, closeAll, closeLatest } = useSheets();
  return { showCustomSheet: (sheet: SheetSpec) => show({ ...sheet, uuid: undefined }), closeAll, closeLatest };
}
