import { escapeRegExp } from 'lodash-es';

interface Props {
  text: string;
  /** What was searched for, as it was typed. */
  highlightString: string;
}

/** A text with the places marked at which a search has found it. */
export function HighlightedText({ text, highlightString }: Props) {
  const words = highlightString.trim().split(/\s+/).map(escapeRegExp);
  if (!words[0]) return text;
  const pieces = text.split(new RegExp(`(${words.join('\\s+')})`, 'i'));
  // biome-ignore lint/suspicious/noArrayIndexKey: the pieces of a text never change places. The odd ones are the matches.
  return pieces.map((piece, index) => (index % 2 ? <mark key={index}>{piece}</mark> : piece));
}
