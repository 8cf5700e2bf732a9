/** MathML piece by piece: a comment, character data (1), a tag with an end mark (2), a name (3) and attributes (4), or a run of text (5). */
export const mathmlPieces = /<!--[\s\S]*?-->|<!\[CDATA\[([\s\S]*?)\]\]>|<(\/?)([a-z][\w:.-]*)([^>]*)>|([^<]+)|</gi;

/** What these hold is not drawn, so anything may stand in it. */
export const opaque = new Set(['annotation', 'annotation-xml']);
