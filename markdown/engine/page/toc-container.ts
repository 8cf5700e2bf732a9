export const parseHtml = (html: string): Document => new DOMParser().parseFromString(html, 'text/html');

// Rendered text carries its table of contents hidden; the page shows a copy beside it.
const contentsOf = (html: string) => parseHtml(html).querySelector('.table-of-contents')?.innerHTML;

/** Shows the table of contents of rendered text in a container of the page. */
export function showTocInContainer(html: string, containerId = 'toc'): void {
  const contents = contentsOf(html);
  const container = document.getElementById(containerId);
  if (contents === undefined || !container) return;
  container.innerHTML = contents;
  const preview = document.getElementById('preview-right');
  if (preview) preview.style.margin = 'unset';
}

export function getTocContainerHTML(html: string, contentOnly = true): string {
  const contents = contentsOf(html);
  if (contents === undefined) return '';
  return contentOnly ? contents : `<div id="toc_container">${contents}</div>`;
}
