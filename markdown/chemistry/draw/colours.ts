import type { ColorTable, Themes } from '../options';

/** The colours of one theme by element. */
export class ElementColorTheme {
  private readonly colors: ColorTable;

  constructor(themes: Themes, theme: string) {
    this.colors = theme === 'dark' ? themes.dark : themes.light;
  }

  /** An element that the theme doesn't know has the colour of carbon. */
  getColor(key: string | null | undefined): string {
    const name = key?.toUpperCase() ?? 'C';
    return Object.hasOwn(this.colors, name) ? this.colors[name] : this.colors.C;
  }
}
