import { WidgetType } from '@codemirror/view';

/** Screen readers read the source. */
function hiddenBox(className: string): HTMLElement {
  const box = document.createElement('div');
  box.className = className;
  box.ariaHidden = 'true';
  return box;
}

/** What a piece of source looks like, shown behind it. */
export class RenderedQmdWidget extends WidgetType {
  constructor(readonly html: string) {
    super();
  }
  eq({ html }: this): boolean {
    return html === this.html;
  }
  toDOM(): HTMLElement {
    const widget = hiddenBox('qmd-widget');
    const content = document.createElement('div');
    content.className = 'widget-content';
    content.innerHTML = this.html;
    widget.append(content);
    return widget;
  }
  ignoreEvent(): boolean {
    return false;
  }
}

export class ImagePreviewWidget extends RenderedQmdWidget {
  toDOM(): HTMLElement {
    const widget = hiddenBox('cm-image-container');
    widget.innerHTML = this.html;
    if (widget.firstElementChild) widget.firstElementChild.className = 'cm-image-backdrop';
    return widget;
  }
}
