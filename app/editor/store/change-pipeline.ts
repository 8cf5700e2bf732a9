import type { ChangeSet, Text } from '@codemirror/state';
import type { ViewUpdate } from '@codemirror/view';
import { debounce } from 'lodash-es';
import { EDITOR_CHANGE_DEBOUNCE_MS } from '../../core/constants';
import type { RootStore } from '../../root/root-store';
import { findPreviewBlockByLine, getPreviewBlockRange } from '../preview/block-lookup';
import { convertChanges, type EditorChange, reachesBeyondItsBlock } from './edits';

const log = '[EditorUIStore.onChange]';

/** What follows from typing: when the writer pauses, the preview shows the change, and the note is saved a little later. */
export class ChangePipeline {
  /** Edits of which the preview has not heard, and the text before them. */
  private pending: ChangeSet[] = [];
  private before?: Text;
  /** Lines have come or gone since the text that the preview shows: it can't tell yet where any line stands. */
  areLinesMoved = false;

  constructor(private readonly rootStore: RootStore) {}

  /** Runs at every key: nothing here may read the text. */
  onChangedDoc({ startState, state, changes }: ViewUpdate): void {
    if (!this.pending.length) this.before = startState.doc;
    this.areLinesMoved ||= startState.doc.lines !== state.doc.lines;
    this.pending.push(changes);
    this.onChange();
  }

  /** The editor holds another text from here on. Edits of the last one don't fit it. */
  clear(): void {
    this.onChange.cancel();
    this.pending = [];
    this.areLinesMoved = false;
  }

  readonly onChange = debounce(() => {
    const { preview, scroll, uiStore } = this.rootStore;
    try {
      const changes = this.takeChanges();
      const text = this.rootStore.editorUI.getContent();
      console.log(log, text.length);
      if (text) this.onConvertToHtml(changes, text);
      else preview.htmlContent = '';
    } catch (error) {
      console.error(log, '=>ERROR=>', error);
    } finally {
      preview.renders.whenIdle(() => {
        this.areLinesMoved &&= this.pending.length > 0;
        scroll.showWritten();
      });
      // A preview that fails is no reason to lose the text.
      if (!uiStore.currentFile?.isArticle) uiStore.currentData.autoSave();
    }
  }, EDITOR_CHANGE_DEBOUNCE_MS);

  private takeChanges(): EditorChange[] {
    const { view } = this.rootStore.editorUI;
    const [first, ...others] = this.pending.splice(0);
    if (!view || !this.before || !first) return [];
    const all = others.reduce((sum, next) => sum.compose(next), first);
    return convertChanges(all, this.before, view.state.doc);
  }

  private onConvertToHtml(changes: EditorChange[], text: string): void {
    const { editorUI, preview } = this.rootStore;
    const { pane } = preview.renders;
    const [first] = changes;
    const block = first && getPreviewBlockRange(pane, first.line);
    const isWithinBlock = (change: EditorChange) => findPreviewBlockByLine(pane, change.line) === block?.element;
    const isOneBlock = changes.every((change) => !reachesBeyondItsBlock(change) && isWithinBlock(change));
    if (!isOneBlock || !block?.element.hasChildNodes()) preview.convertToHtmlAllContent(text);
    else preview.convertToHtmlList_input_fromLine(editorUI.getTextRangeLines(block.startLine, block.endLine), first.line, text);
  }
}
