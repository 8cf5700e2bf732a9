const ownMarker = '.li_enumerate.not_number';

/** LaTeX lists. An item with a marker of its own hangs it to its left, however wide it is. */
export const listsStyles = `
ol.enumerate, ul.itemize { padding-inline-start: 40px; }
.itemize > li { position: relative; }
.itemize > li > span.li_level, li${ownMarker} > span.li_level { position: absolute; right: 100%; white-space: nowrap; width: max-content;
  text-align: right; padding-right: 10px; box-sizing: border-box; }
li${ownMarker} { position: relative; display: inline-block; list-style-type: none; }
`;
