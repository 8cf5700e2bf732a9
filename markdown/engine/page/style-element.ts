/** Puts a style sheet into the document's head, once for each id. */
export function addStyleOnce(id: string, css: () => string): void {
  if (document.getElementById(id)) return;
  const style = document.createElement('style');
  style.id = id;
  style.textContent = css();
  document.head.append(style);
}
