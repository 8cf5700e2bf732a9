import { dark, inContent } from './selectors';

const ink = 'rgb(36, 41, 47)';

/** The copy button of code blocks, and the tooltip that says what it did. */
export const clipboardCopyStyles = (): string => `
.ClipboardButton { padding: 0; margin: 0.5rem; display: inline-block; cursor: pointer; color: ${ink}; background: rgb(246, 248, 250);
  border-radius: 6px; border: 1px solid rgba(31, 35, 40, 0.15); box-shadow: 0 1px 0 rgba(31, 35, 40, 0.04); position: relative; }
.ClipboardButton:focus-visible { outline: 2px solid var(--accent-line, #0b93ff); outline-offset: 2px; }
.ClipboardButton:hover { background-color: rgb(243, 244, 246); transition-duration: 0.1s; }
${dark('.ClipboardButton')} { background: var(--ui-03, #2b2c30); border-color: var(--border-02, #4a4c53); }
/* The end of a long first line can be scrolled out from under the button. */
${inContent('div:has(> div > clipboard-copy) > pre code')} { padding-right: 4rem; }
.qmd-clipboard-icon { fill: currentColor; vertical-align: text-bottom; }
.qmd-clipboard-copy-icon { color: rgb(101, 109, 118); }
.qmd-clipboard-check-icon { color: rgb(26, 127, 55); }
${dark('.qmd-clipboard-copy-icon')} { color: var(--content-02, #c2c2c2); }
${dark('.qmd-clipboard-check-icon')} { color: var(--content-success, #6fcb86); }
@keyframes tooltip-appear { from { opacity: 0; } to { opacity: 1; } }
.qmd-tooltipped-no-delay:hover::before, .qmd-tooltipped-no-delay:hover::after { animation-delay: 0s; }
.qmd-tooltipped:hover::before, .qmd-tooltipped:hover::after { display: inline-block; text-decoration: none; animation-name: tooltip-appear;
  animation-duration: 0.1s; animation-fill-mode: forwards; animation-timing-function: ease-in; animation-delay: 0.4s; }
.qmd-tooltipped-w::before { top: 50%; bottom: 50%; left: -7px; margin-top: -6px; border-left-color: ${ink}; }
.qmd-tooltipped::before { position: absolute; z-index: 1000001; display: none; width: 0; height: 0; color: ${ink}; pointer-events: none;
  content: ""; border: 6px solid transparent; opacity: 0; }
.qmd-tooltipped-w::after { right: 100%; bottom: 50%; margin-right: 6px; transform: translateY(50%); }
.qmd-tooltipped::after { position: absolute; z-index: 1000000; display: none; padding: 0.5em 0.75em;
  font: 11px/1.5 "CMU Serif", "Georgia", Helvetica, Arial, sans-serif; color: #fff; text-align: center; text-decoration: none;
  text-shadow: none; text-transform: none; word-wrap: break-word; white-space: pre; pointer-events: none; content: attr(aria-label);
  background: ${ink}; border-radius: 6px; opacity: 0; }
`;
