import { escapeHtml } from '../framework';

const icon = (name: string, display: string, drawing: string) =>
  `<svg aria-hidden="true" width="16" height="16" viewBox="0 0 16 16" class="qmd-clipboard-icon qmd-clipboard-${name}-icon" style="display: ${display}; margin: 8px;">${drawing}</svg>`;

const sheets = '<path fill-rule="evenodd" d="M5 1h9v10h-3v4H2V5h3V1Zm1.5 1.5v7h6v-7h-6ZM5 6.500H3.500v7h6V11H5V6.500Z"/>';
const tick = '<path d="m6.300 12.600-4.200-4.200 1.100-1.100 3.100 3.100 6.600-6.600 1.100 1.100Z"/>';
const icons = icon('copy', 'inline-block', sheets) + icon('check', 'none', tick);
const classes = 'ClipboardButton qmd-tooltipped qmd-tooltipped-no-delay qmd-tooltipped-w';

/** The button that copies a block of code. The page listens for clicks on it. */
export const clipboardCopyElement = (content: string): string =>
  `<div style="position: absolute; top: 0; right: 0; line-height: 0;"><clipboard-copy aria-label="Copy" role="button" tabindex="0" class="${classes}" value="${escapeHtml(content)}">${icons}</clipboard-copy></div>`;
