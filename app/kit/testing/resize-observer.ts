import { vi } from 'vitest';

// Missing in jsdom; nothing is laid out there.
vi.stubGlobal(
  'ResizeObserver',
  class {
    observe() {}
    unobserve() {}
    disconnect() {}
  },
);
