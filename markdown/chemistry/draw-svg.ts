import { escapeText } from '../engine/sources';
import { recallDrawing, rememberDrawing } from './draw/remembered-drawings';
import { SvgDrawer } from './draw/svg-drawer';
import { escapeAttribute, SvgElement } from './draw/svg-element';
import { type GivenOptions, getScale, pickDrawingOptions, setDisableColors, setFontSize, setThemesByDefault } from './options';
import { Parser } from './smiles/parser';

/** How a document wants its molecules. Any option of the drawer can stand beside these. */
export interface DrawingOptions extends GivenOptions {
  theme?: 'light' | 'dark';
  /** In pixels, of the text around the drawing. */
  fontSize?: number;
  /** Draws in the default size and scales the drawing, in place of sizing all its parts. */
  autoScale?: boolean;
  scale?: number;
  disableColors?: boolean;
  /** The colour of the text around the drawing, whatever the theme. */
  useCurrentColor?: boolean;
  /** Leaves the drawing's size to the page. */
  stretch?: boolean;
  isTesting?: boolean;
}

/** Stands for the drawing's id in remembered markup. No text that is accepted holds it. */
const idPlaceholder = '\u0001';

function sizesAndColors(options: DrawingOptions): GivenOptions {
  const { fontSize = 14, autoScale, disableColors = true, useCurrentColor = true } = options;
  const sizes = autoScale ? {} : setFontSize(fontSize, {});
  const [dark, light] = useCurrentColor ? ['currentColor', 'currentColor'] : ['#fff', '#222'];
  return disableColors ? setDisableColors(sizes, dark, light) : setThemesByDefault(sizes, dark, light);
}

function draw(smiles: string, id: string, options: DrawingOptions, drawerOptions: GivenOptions, sizeAttributes: boolean): string {
  const { theme = 'light', stretch, isTesting, autoScale, fontSize } = options;
  const scale = autoScale ? getScale(fontSize) : options.scale || 1;
  const svg = new SvgElement('svg', { id: `smiles-${id}`, xmlns: 'http://www.w3.org/2000/svg' });
  const drawer = new SvgDrawer({ ...drawerOptions, id });
  drawer.draw(Parser.parse(smiles), svg, theme);
  const { drawingWidth = 0, drawingHeight = 0 } = drawer.svgWrapper ?? {};
  const sizes: [string, number][] = [];
  if (!stretch && drawingWidth) sizes.push(['width', drawingWidth * scale]);
  if (!stretch && !isTesting && drawingHeight) sizes.push(['height', drawingHeight * scale]);
  svg.attributes.style = `${sizes.map(([name, size]) => `${name}: ${size}px; `).join('')}overflow: visible;`;
  if (sizeAttributes) for (const [name, size] of sizes) svg.attributes[name] = size;
  return svg.outerMarkup();
}

/** Draws a molecule: the markup of an svg element, or a message for the reader. It never throws. */
export function drawSvgSync(smiles: string, id: string, options: DrawingOptions = {}, sizeAttributes = false): string {
  try {
    const drawerOptions = { ...sizesAndColors(options), ...pickDrawingOptions(options) };
    const { theme, stretch, isTesting, autoScale, fontSize, scale } = options;
    const settings = [!!id, theme, stretch, isTesting, autoScale, fontSize, scale, sizeAttributes, drawerOptions];
    const key = `${smiles} ${JSON.stringify(settings)}`;
    const markup = recallDrawing(key) ?? draw(smiles, id && idPlaceholder, options, drawerOptions, sizeAttributes);
    rememberDrawing(key, markup);
    return markup.replaceAll(idPlaceholder, () => escapeAttribute(id));
  } catch (error) {
    console.error(`[drawSvgSync]${error}`);
    const message = escapeText(error instanceof Error ? error.message : String(error));
    return `<span class="smiles-error" style="background-color: yellow; color: red;">SyntaxError: ${message}</span>`;
  }
}

export const ChemistryDrawer = { drawSvgSync };
