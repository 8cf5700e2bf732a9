/** Copies what a node shows, through a selection. The only way on pages without HTTPS. */
export function copyNode(node: Node): Promise<void> {
  const selection = document.getSelection();
  if (!selection) return Promise.reject(new Error());
  selection.removeAllRanges();
  const range = document.createRange();
  range.selectNodeContents(node);
  selection.addRange(range);
  const copied = document.execCommand('copy');
  selection.removeAllRanges();
  return copied ? Promise.resolve() : Promise.reject(new Error('The browser refused to copy.'));
}

/** Writes a text to the clipboard. Resolves only when it is there. */
export function copyText(text: string): Promise<void> {
  if (navigator.clipboard) return navigator.clipboard.writeText(text);
  if (!document.body) return Promise.reject(new Error());
  const holder = document.createElement('pre');
  holder.style.cssText = 'width: 1px; height: 1px; position: fixed; top: 5px;';
  holder.textContent = text;
  document.body.append(holder);
  const copied = copyNode(holder);
  holder.remove();
  return copied;
}
