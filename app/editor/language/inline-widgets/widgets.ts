import { WidgetType } from '@codemirror/view';

/** What a piece of source looks like, shown behind it. Screen readers read the source. */
export class RenderedQmdWidget extends WidgetType {
  constructor(readonly html: string) {
    super();
  }
  eq({ html }: this): boolean {
    return html === this.html;
  }
  toDOM(): HTMLElement {
    const widget = document.createElement('div');
    widget.className = 'qmd-widget';
    widget.ariaHidden = 'true';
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
    const widget = document.createElement('div');
    widget.className = 'cm-image-container';
    widget.ariaHidden = 'true';
    widget.innerHTML = this.html;
    if (widget.firstElementChild) widget.firstElementChild.className = 'cm-image-backdrop';
    return widget;
  }
}
