/** Colours by upper-case element symbol; BACKGROUND is the page behind the drawing. */
export type ColorTable = Record<string, string>;
export interface Themes {
  dark: ColorTable;
  light: ColorTable;
}

/** Sizes and switches of one drawing. Lengths are in layout units. */
export interface BaseOptions {
  /** Size of the surface that the canvas back end draws on. */
  width: number;
  height: number;
  bondThickness: number;
  /** All of the layout derives from it. */
  bondLength: number;
  /** The inner line of a double bond is this part of the bond's length. */
  shortBondLength: number;
  /** Between the two lines of a double bond. */
  bondSpacing: number;
  /** How far bonds end before a label: a larger value lets them come nearer. */
  dCircle: number;
  /** Labels, balls for atoms that would have a label, or balls for all atoms. */
  atomVisualization: 'default' | 'balls' | 'allballs';
  ringVisualization: 'default' | 'circle';
  /** "dashed" dashes the inner lines of aromatic rings in bridged molecules. */
  ringAromaticVisualization: 'default' | 'dashed';
  /** Names stereocentres and draws their wedges. */
  isomeric: boolean;
  debug: boolean;
  /** Labels carbons at the end of a chain too. */
  terminalCarbons: boolean;
  explicitHydrogens: boolean;
  /** The overlap score from which on an atom is turned away. */
  overlapSensitivity: number;
  overlapResolutionIterations: number;
  /** Writes groups such as CF3 as one label. */
  compactDrawing: boolean;
  fontSizeLarge: number;
  fontSizeSmall: number;
  padding: number;
  /** Limits of the spring layout of bridged ring systems. */
  kkThreshold: number;
  kkInnerThreshold: number;
  kkMaxIteration: number;
  kkMaxInnerIteration: number;
  themes: Themes;
}

/** Keys without a default. */
interface OutputOptions {
  /** Makes the ids and classes of the drawing its own on the page. */
  id?: string;
  fontSizeLargePx?: number;
  fontSizeSmallPx?: number;
  disableColors?: boolean;
  disableGradient?: boolean;
  /** For viewers that know only the older properties of vertical text. */
  supportSvg1?: boolean;
}

export type GivenOptions = Partial<Omit<BaseOptions, 'themes'>> & { themes?: Partial<Themes> } & OutputOptions;

export interface DrawerOptions extends BaseOptions, OutputOptions {
  halfBondSpacing: number;
  halfFontSizeLarge: number;
  quarterFontSizeLarge: number;
  fifthFontSizeSmall: number;
}

const elementColors: ColorTable = {
  O: '#e74c3c',
  N: '#3498db',
  F: '#27ae60',
  CL: '#16a085',
  BR: '#d35400',
  I: '#8e44ad',
  P: '#d35400',
  S: '#f1c40f',
  B: '#e67e22',
  SI: '#e67e22',
};

/** Heteroatoms in their colours, carbon and hydrogen in that of the text. */
const coloredThemes = (dark: string, light: string): Themes => ({
  dark: { ...elementColors, C: dark, H: dark, BACKGROUND: '#141414' },
  light: { ...elementColors, C: light, H: light, BACKGROUND: '#fff' },
});

const oneColor = (color: string, background: string): ColorTable => ({
  ...Object.fromEntries(['C', ...Object.keys(elementColors), 'H'].map((element) => [element, color])),
  BACKGROUND: background,
});

const defaults: BaseOptions = {
  width: 500,
  height: 500,
  bondThickness: 0.6,
  bondLength: 15,
  shortBondLength: 0.8,
  bondSpacing: 0.18 * 15,
  dCircle: 2,
  atomVisualization: 'default',
  ringVisualization: 'default',
  ringAromaticVisualization: 'default',
  isomeric: true,
  debug: false,
  terminalCarbons: false,
  explicitHydrogens: true,
  overlapSensitivity: 0.42,
  overlapResolutionIterations: 1,
  compactDrawing: false,
  fontSizeLarge: 5,
  fontSizeSmall: 3,
  padding: 5,
  kkThreshold: 0.1,
  kkInnerThreshold: 0.1,
  kkMaxIteration: 20000,
  kkMaxInnerIteration: 50,
  themes: coloredThemes('#fff', '#222'),
};

/** What a drawing as markup depends on; it has no surface of a given size. */
const drawingKeys = [
  ...Object.keys(defaults).filter((key) => key !== 'width' && key !== 'height'),
  'fontSizeLargePx',
  'fontSizeSmallPx',
  'disableColors',
  'disableGradient',
  'supportSvg1',
] as (keyof GivenOptions)[];

/** The options for a drawing that stand among others. */
export const pickDrawingOptions = (options: GivenOptions): GivenOptions =>
  Object.fromEntries(drawingKeys.filter((key) => options[key] !== undefined).map((key) => [key, options[key]]));

const isRecord = (value: unknown): value is object => Object.prototype.toString.call(value) === '[object Object]';

/** A new record with the keys of both. Records within them are merged likewise; any other value of the second one wins. */
function extend(record: object, other: object): object {
  const merged: Record<string, unknown> = { ...record };
  for (const [key, value] of Object.entries(other)) {
    const old = merged[key];
    merged[key] = isRecord(value) ? extend(isRecord(old) ? old : {}, value) : value;
  }
  return merged;
}

/** The options of one drawing: what the caller gives over the defaults, and the lengths that follow from them. */
export function drawerOptions(given: GivenOptions = {}): DrawerOptions {
  const merged = extend(defaults, given) as BaseOptions & OutputOptions;
  const { bondSpacing, fontSizeLarge, fontSizeSmall } = merged;
  return {
    ...merged,
    halfBondSpacing: bondSpacing / 2,
    halfFontSizeLarge: fontSizeLarge / 2,
    quarterFontSizeLarge: fontSizeLarge / 4,
    fifthFontSizeSmall: fontSizeSmall / 5,
  };
}

/** Sizes everything by the font, given in pixels. */
export function setFontSize<T extends GivenOptions>(px: number | null | undefined, options: T): T {
  if (!px) return options;
  const points = (3 * px) / 4;
  const unit = points / 5;
  return Object.assign(options, {
    bondThickness: 0.6 * unit,
    bondLength: 15 * unit,
    bondSpacing: 0.18 * 15 * unit,
    fontSizeLarge: points,
    fontSizeLargePx: px,
    fontSizeSmall: 3 * unit,
    fontSizeSmallPx: (3 * unit * 4) / 3,
    padding: 5 * unit,
  });
}

/** Draws all elements in one colour. */
export const setDisableColors = <T extends GivenOptions>(options: T, dark = 'currentColor', light = 'currentColor'): T =>
  Object.assign(options, { themes: { dark: oneColor(dark, '#141414'), light: oneColor(light, '#fff') } });

/** Draws each element in its colour. */
export const setThemesByDefault = <T extends GivenOptions>(options: T, dark = 'currentColor', light = 'currentColor'): T =>
  Object.assign(options, { themes: coloredThemes(dark, light) });

/** By how much a drawing of the default size grows to fit text of this size. */
export const getScale = (fontSize = 14): number => (3 * (fontSize || 14)) / 4 / 5;
