/** An icon for text alone. Its symbol goes into the page as it stands. */
export interface FaIcon {
  symbol: string;
  name: string;
  alias?: string;
  tags?: string[];
}

const symbols = `⌂ house  ✉ envelope  ✎ pencil  ✂ scissors  ✔ check  ✖ xmark  ✚ plus  ℹ info  ⚡ bolt  ⚓ anchor  ✈ plane  ⚖ scale  ⌛ hourglass
  ⌚ watch  ⚗ flask  ⌘ command  ⌥ option  ⌃ control  ⇧ shift  ⇪ caps_lock  ⇥ tab  ⏎ return  ⌫ backspace  ⌦ delete  ⎋ escape  ⏏ eject`;

/** Keys and tools. The prefix keeps their names apart from the emoji. */
export const faIcons: readonly FaIcon[] = symbols.split(/\s{2,}/).map((pair) => {
  const [symbol, word] = pair.split(' ');
  return { symbol, name: `fa_${word}`, tags: [`color_fa_${word}`] };
});
