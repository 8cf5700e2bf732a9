import { type Expectation, SmilesSyntaxError, unexpected } from './messages';

export interface CharacterClass {
  test: RegExp;
  expectation: Expectation;
}

/** Single characters as one string, ranges by their ends. */
export const characterClass = (test: RegExp, ...parts: (string | string[])[]): CharacterClass => ({
  test,
  expectation: { type: 'class', parts, inverted: false, ignoreCase: false },
});

const digit = characterClass(/[0-9]/, ['0', '9']);
const firstDigit = characterClass(/[1-9]/, ['1', '9']);
const bond = characterClass(/[-=#$:/\\.]/, ...'-=#$:/\\.');

/** Goes through a text and remembers what could have stood at the farthest place that it couldn't pass. */
export class Reader {
  position = 0;
  private farthest = 0;
  private expected: Expectation[] = [];

  constructor(readonly text: string) {}

  literal(text: string): boolean {
    if (this.text.startsWith(text, this.position)) {
      this.position += text.length;
      return true;
    }
    this.expect({ type: 'literal', text, ignoreCase: false });
    return false;
  }

  /** The next character if it is one of these, else an empty text. */
  oneOf({ test, expectation }: CharacterClass): string {
    const character = this.text.charAt(this.position);
    if (character && test.test(character)) {
      this.position++;
      return character;
    }
    this.expect(expectation);
    return '';
  }

  /** A number without a zero in front; null when there is none. */
  number(mostDigits = Number.POSITIVE_INFINITY): number | null {
    let digits = this.oneOf(firstDigit);
    for (let next = digits; next && digits.length < mostDigits; digits += next) next = this.oneOf(digit);
    return digits ? Number(digits) : null;
  }

  digit(): number | null {
    const character = this.oneOf(digit);
    return character ? Number(character) : null;
  }

  bond(): string {
    const symbol = this.oneOf(bond);
    if (symbol && this.text.charAt(this.position) === symbol)
      throw new SmilesSyntaxError('The parser encountered a bond repetition.', this.position);
    return symbol;
  }

  /** Reads something that may fail half way: the place is then as it was. */
  attempt<T>(read: () => T | null): T | null {
    const start = this.position;
    const result = read();
    if (result === null) this.position = start;
    return result;
  }

  isAtEnd(): boolean {
    if (this.position === this.text.length) return true;
    this.expect({ type: 'end' });
    return false;
  }

  error(): SmilesSyntaxError {
    return unexpected(this.text, this.farthest, this.expected);
  }

  expect(expectation: Expectation): void {
    if (this.position < this.farthest) return;
    if (this.position > this.farthest) this.expected = [];
    this.farthest = this.position;
    this.expected.push(expectation);
  }
}
