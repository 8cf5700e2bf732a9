import { createContext, useContext } from 'react';

export interface Device {
  /** A computer with a pointer: tooltips exist only here. */
  isPC: boolean;
  /** Up to 736 px: menus open as sheets from below. */
  isSmallScreen: boolean;
}

export const DeviceContext = createContext<Device>({ isPC: true, isSmallScreen: false });
export const useDevice = () => useContext(DeviceContext);
