export { latex_footnote_block, latex_footnotetext_block } from './block-rules';
export { latex_footnote, latex_footnotemark, latex_footnotetext } from './inline-rules';
export { grab_footnote_ref } from './markdown-notes';
export { qmd_footnote_tail } from './number-notes';
export { addFootnoteToListForBlFootnotetext, addFootnoteToListForFootnote, addFootnoteToListForFootnotetext } from './registry';
export { footnoteRenderers } from './render-notes';
