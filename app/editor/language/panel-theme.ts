import { EditorView, tooltips } from '@codemirror/view';

const control = { height: 'var(--control-small)', borderRadius: 'var(--radius)', font: 'var(--text-small)' };

/** What opens over the text: the list of completions, and the search. */
export const editorPanelTheme = EditorView.theme({
  '.cm-tooltip': {
    overflow: 'hidden',
    border: '1px solid var(--border-menu)',
    borderRadius: 'var(--radius)',
    backgroundColor: 'var(--ui-menu)',
    boxShadow: 'var(--shadow-menu)',
    color: 'var(--content-01)',
  },
  '.cm-tooltip.cm-tooltip-autocomplete': { minWidth: 'min(250px, 100%)', maxWidth: '100%' },
  '.cm-tooltip.cm-tooltip-autocomplete > ul': {
    minWidth: '0',
    maxWidth: '100%',
    maxHeight: '230px',
    padding: 'var(--space-1) 0',
    fontFamily: 'var(--font-editor)',
  },
  '.cm-tooltip.cm-tooltip-autocomplete > ul > li': { padding: '3px var(--space-3)', lineHeight: '20px' },
  // A finger is wider than a line.
  '@media (hover: none)': { '.cm-tooltip.cm-tooltip-autocomplete > ul > li': { padding: 'var(--space-2) var(--space-3)' } },
  '.cm-tooltip-autocomplete > ul > li[aria-selected]': { backgroundColor: 'var(--ui-selected)', color: 'inherit' },
  '.cm-completionMatchedText': { color: 'var(--content-blue)', textDecoration: 'none' },
  '.auto-complete-option-noicon .cm-completionIcon': { display: 'none' },
  '.cm-panels': { borderColor: 'var(--border-01)', backgroundColor: 'var(--ui-02)', color: 'var(--content-01)' },
  '.cm-panel .cm-textfield': {
    ...control,
    width: '120px',
    padding: '0 10px',
    border: '1px solid var(--border-control)',
    backgroundColor: 'var(--ui-01)',
  },
  '.cm-panel .cm-textfield:focus-visible': { borderColor: 'var(--accent-line)', boxShadow: 'var(--focus-field)' },
  '.cm-panel .cm-button': {
    ...control,
    padding: '0 10px',
    border: '1px solid var(--border-02)',
    background: 'var(--ui-01)',
    cursor: 'pointer',
  },
  '.cm-panel .cm-button:hover': { background: 'var(--ui-03)' },
  // The command line of the vim keys: a ring would cover its colon.
  '.cm-vim-panel input:focus-visible': { boxShadow: 'none' },
  '.cm-selectionMatch': { backgroundColor: 'var(--ui-selected)' },
  '.cm-searchMatch': { backgroundColor: 'var(--textHighlightColor)' },
  '.cm-searchMatch-selected': { outline: '2px solid var(--accent-line)' },
});

/** The editor cuts off what leaves it, so lists have to find their place inside. */
export const tooltipPlace = tooltips({ tooltipSpace: ({ scrollDOM }) => scrollDOM.getBoundingClientRect() });
