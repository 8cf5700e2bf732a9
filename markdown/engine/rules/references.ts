import type { InlineRule, RenderRule } from '../framework';

/** \ref and \eqref in running text. */
export const refsInline: InlineRule = () => false;

/** A formula that holds nothing but one \ref: a reference, not mathematics. */
export const refInsideMathDelimiter: InlineRule = () => false;

/** Renders "reference_note" and "reference_note_block". */
export const renderReference: RenderRule = () => '';
