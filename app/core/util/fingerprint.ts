/** A short text that stands for a long one where only sameness counts. Made for accidents, not for attackers. */
export function fingerprint(text: string): string {
  let sum = 0x811c9dc5;
  let turned = text.length;
  for (let i = 0; i < text.length; i++) {
    const code = text.charCodeAt(i);
    sum = Math.imul(sum ^ code, 0x01000193);
    turned = Math.imul(((turned << 13) | (turned >>> 19)) ^ code, 0x9e3779b1);
  }
  return [text.length, sum >>> 0, turned >>> 0].map((part) => part.toString(36)).join('.');
}
