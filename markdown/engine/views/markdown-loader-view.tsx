import { type ReactNode, useEffect, useState } from 'react';
import { QuenloMarkdownModel } from '../model';

interface Props {
  /** Leaves clicks on links to the page. */
  notScrolling?: boolean;
  textAlignJustify?: boolean;
  children?: ReactNode;
}

/** Prepares the document for rendered text, and shows its children when that has worked. */
export function MarkdownLoaderView({ notScrolling = false, textAlignJustify = false, children }: Props) {
  const [isReadyToTypeSet, setReady] = useState(false);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the document is prepared once; later changes of the props don't reach it.
  useEffect(() => setReady(QuenloMarkdownModel.loadMathEngine(notScrolling, textAlignJustify)), []);
  return isReadyToTypeSet ? <div id="content">{children}</div> : <div>Loading</div>;
}
