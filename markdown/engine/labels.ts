import type { Token } from './framework';
import { onRenderBegin } from './render-state';

/** The kinds of blocks that a label can name. */
export enum eLabelType {
  equation = 'equation',
  figure = 'figure',
  footnote = 'footnote',
  table = 'table',
  theorem = 'theorem',
  section = 'section',
  subsection = 'subsection',
  subsubsection = 'subsubsection',
}

/** The numbered block that surrounds the text being parsed; empty before the first. */
export interface CurrentTag {
  type?: string;
  number?: string | number;
  tokenUuidInParentBlock?: string;
}

export interface LabelEntry {
  key: string;
  /** The element id that references point at. */
  id: string;
  /** The printed number; absent outside any numbered block. */
  tag?: string | number;
  type?: string;
  tokenUuidInParentBlock?: string;
  /** Formulas: the id that the typesetting engine gave the tag. */
  tagId?: string;
  /** Formulas: the tag as inline content. */
  tagChildrenTokens?: Token[];
}

let labelsList: LabelEntry[] = [];

export const clearLabelsList = (): void => {
  labelsList = [];
};
onRenderBegin((scope) => {
  if (scope === 'document') clearLabelsList();
});

export const getLabelByKeyFromLabelsList = (key: string): LabelEntry | undefined => labelsList.find((entry) => entry.key === key);

export const getLabelByUuidFromLabelsList = (uuid: string): LabelEntry | undefined =>
  labelsList.find((entry) => entry.tokenUuidInParentBlock === uuid);

/** Gives all labels of one block the same id, so that the block's one element answers to each of them. */
export function groupLabelIdByUuidFromLabelsList(entry: LabelEntry): LabelEntry {
  if (!entry.tokenUuidInParentBlock) return entry;
  const siblings = labelsList.filter((label) => label.tokenUuidInParentBlock === entry.tokenUuidInParentBlock);
  for (const label of siblings) label.id += `_${entry.id}`;
  if (siblings.length > 0) entry.id = siblings[0].id;
  return entry;
}

export function addIntoLabelsList(entry: LabelEntry): void {
  const index = labelsList.findIndex((label) => label.key === entry.key);
  if (index < 0) labelsList.push(groupLabelIdByUuidFromLabelsList(entry));
  else labelsList[index] = entry;
}
