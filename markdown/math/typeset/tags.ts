import { AmsTags } from 'mathjax-full/js/input/tex/ams/AmsConfiguration.js';
import { TagInfo } from 'mathjax-full/js/input/tex/Tags.js';

/** The numbers and labels of a document's equations. */
export class EquationTags extends AmsTags {
  /** No equation gets a number by itself. */
  unnumbered = false;
  /** Whether the formula at hand asked for the number of another one. */
  referred = false;

  /** The last number given. */
  get last(): number {
    return this.counter;
  }

  /** A formula that failed half-way can leave no tag behind, which the next one would stumble over. */
  clearTag(): void {
    this.currentTag ??= new TagInfo();
    super.clearTag();
  }

  startEquation(math: Parameters<AmsTags['startEquation']>[0]): void {
    this.referred = false;
    super.startEquation(math);
  }

  autoTag(): void {
    if (!this.unnumbered) super.autoTag();
  }

  getTag(force = false): ReturnType<AmsTags['getTag']> {
    return this.unnumbered && !this.currentTag.tag ? (null as unknown as ReturnType<AmsTags['getTag']>) : super.getTag(force);
  }

  formatUrl(id: string, base: string): string {
    this.referred = true;
    return super.formatUrl(id, base);
  }
}
