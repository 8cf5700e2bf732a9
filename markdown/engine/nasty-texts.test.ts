import { expect, test, vi } from 'vitest';
import { nastyTexts } from '../testing/nasty-texts';
import { rendered } from '../testing/render';

// Read to the end from each of their pieces, these texts take from ten seconds up to minutes.
test.each(Object.entries(nastyTexts))(
  '%s cost what their length is',
  (_name, text) => {
    for (const channel of ['log', 'error'] as const) vi.spyOn(console, channel).mockImplementation(() => {});
    const source = text(5000);
    const start = process.cpuUsage();
    expect(rendered(`first ${source}`, { lineNumbering: true, htmlTags: true })).toContain('first');
    expect(process.cpuUsage(start).user / 1e6).toBeLessThan(5);
    vi.restoreAllMocks();
  },
  60_000,
);
