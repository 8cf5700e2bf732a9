/** Which hidden source formats stand beside formulas, tables and molecules. */
export interface OutMath {
  include_mathml?: boolean;
  include_mathml_word?: boolean;
  include_asciimath?: boolean;
  include_latex?: boolean;
  /** The drawing itself; on when absent. */
  include_svg?: boolean;
  include_error?: boolean;
  include_speech?: boolean;
  include_tsv?: boolean;
  include_csv?: boolean;
  include_table_markdown?: boolean;
  /** The table itself; on when absent. */
  include_table_html?: boolean;
  include_smiles?: boolean;
  include_mol?: boolean;
  tsv_separators?: { column?: string; row?: string };
  csv_separators?: { column?: string; row?: string; toQuoteAllFields?: boolean };
  table_markdown?: { math_as_ascii?: boolean; math_inline_delimiters?: [string, string] };
}

/** One block of a larger document, rendered again. */
export interface RenderElement {
  inLine?: boolean;
  /** The block's first line in the whole document. When the key is present, labels and numbers of the last render stay. */
  startLine?: number;
  class?: 'li_enumerate' | 'li_itemize' | string;
  preview?: HTMLElement;
}

export interface HighlightRange {
  start: number;
  end: number;
  highlight_color?: string;
  text_color?: string;
  /** A formula that the range touches is highlighted whole. */
  include_block?: boolean;
}

export interface RenderSwitches {
  enable_markdown?: boolean;
  enable_latex?: boolean;
  enable_markdown_qmd_extensions?: boolean;
  disableRules?: { simpleMath?: boolean };
}

/** How formulas and tables that fail to parse are shown. */
export enum ParserErrors {
  show = 'show',
  hide = 'hide',
  show_input = 'show_input',
}

export enum TTocStyle {
  summary = 'summary',
  list = 'list',
}

/** Everything that a caller may ask of a render. All keys are optional. */
export interface MarkdownToHtmlOptions {
  htmlTags?: boolean;
  htmlDisableTagMatching?: boolean;
  xhtmlOut?: boolean;
  /** Width of the container in pixels. */
  width?: number;
  breaks?: boolean;
  typographer?: boolean;
  linkify?: boolean;
  outMath?: OutMath;
  mathEngine?: { asciiMath?: boolean | { useBacktick?: boolean }; [option: string]: unknown };
  renderElement?: RenderElement;
  lineNumbering?: boolean;
  startLine?: number;
  /** Marks blocks that stand right below another one, without an empty line: other formats tell by them where a paragraph goes on. */
  joinedBlocks?: boolean;
  htmlSanitize?: boolean | Record<string, unknown>;
  smiles?: Record<string, unknown>;
  forDocx?: boolean;
  forPptx?: boolean;
  forLatex?: boolean;
  forMD?: boolean;
  openLinkInNewWindow?: boolean;
  isDisableEmoji?: boolean;
  isDisableEmojiShortcuts?: boolean;
  maxWidth?: string;
  enableFileLinks?: boolean;
  validateLink?: ((address: string) => boolean) | null;
  toc?: { style?: TTocStyle | `${TTocStyle}`; doNotGenerateParentId?: boolean };
  accessibility?: { assistiveMml?: boolean; [option: string]: unknown } | null;
  nonumbers?: boolean;
  showPageBreaks?: boolean;
  centerImages?: boolean;
  centerTables?: boolean;
  enableCodeBlockRuleForLatexCommands?: boolean;
  addPositionsToTokens?: boolean;
  highlights?: HighlightRange[];
  parserErrors?: ParserErrors | `${ParserErrors}`;
  codeHighlight?: { auto?: boolean; code?: boolean };
  footnotes?: { compact_refs?: boolean; [option: string]: unknown };
  copyToClipboard?: boolean;
  renderOptions?: RenderSwitches | null;
  previewUuid?: string;
  enableSizeCalculation?: boolean;
  isDisableRefs?: boolean;
  isDisableFootnotes?: boolean;
}

/** What rules and renderers read from their parser: the framework's own options beside those of the render. */
export interface ParserOptions extends MarkdownToHtmlOptions {
  html?: boolean;
  langPrefix?: string;
  maxNesting?: number;
  quotes?: string | string[];
  /** Colours code; "" when it has nothing to offer. */
  highlight?: ((code: string, language: string, attributes: string) => string) | null;
}

/** What a render does when its caller says nothing. */
export const pipelineDefaults = {
  htmlTags: false,
  htmlDisableTagMatching: false,
  xhtmlOut: false,
  width: 1200,
  breaks: true,
  typographer: true,
  linkify: true,
  outMath: {},
  mathEngine: {},
  renderElement: {},
  lineNumbering: false,
  startLine: 0,
  htmlSanitize: true,
  smiles: {},
  forDocx: false,
  forPptx: false,
  openLinkInNewWindow: true,
  isDisableEmoji: false,
  isDisableEmojiShortcuts: false,
  maxWidth: '',
  enableFileLinks: false,
  validateLink: null,
  toc: {},
  accessibility: null,
  nonumbers: false,
  showPageBreaks: false,
  centerImages: true,
  centerTables: true,
  enableCodeBlockRuleForLatexCommands: false,
  addPositionsToTokens: false,
  highlights: [],
  parserErrors: ParserErrors.show,
  codeHighlight: {},
  footnotes: {},
  copyToClipboard: false,
  renderOptions: null,
  previewUuid: '',
  enableSizeCalculation: false,
  isDisableRefs: false,
  isDisableFootnotes: false,
} satisfies MarkdownToHtmlOptions;

/** The options with a default in place of every key that is absent. */
export function withDefaults<T extends object>(defaults: T, options: Partial<T> | undefined): T {
  const result = { ...defaults };
  for (const key of Object.keys(defaults) as (keyof T)[]) if (options?.[key] !== undefined) result[key] = options[key] as T[keyof T];
  return result;
}

/** Layout of the preview container, and the checks that only the model makes. */
export interface RenderOptions extends MarkdownToHtmlOptions {
  isDisableFancy?: boolean;
  disableRules?: string[];
  /** A CSS justify-content value. */
  alignMathBlock?: string;
  /** A CSS display value. */
  display?: string;
  isCheckFormula?: boolean;
  showTimeLog?: boolean;
  fontSize?: number | null;
  padding?: number | null;
  showToc?: boolean;
  /** A CSS overflow value. */
  overflowY?: string;
}

const { lineNumbering, startLine, renderElement, forDocx, forPptx, enableSizeCalculation, ...shown } = pipelineDefaults;

/** What the preview container shows when its caller says nothing. A width of 0 makes the formulas measure the page. */
export const renderDefaults = {
  ...shown,
  width: 0,
  htmlSanitize: {},
  isDisableFancy: false,
  disableRules: [],
  alignMathBlock: 'center',
  display: 'block',
  isCheckFormula: false,
  showTimeLog: false,
  fontSize: null,
  padding: null,
  showToc: false,
  overflowY: 'unset',
} satisfies RenderOptions;

const { maxWidth, toc, fontSize, padding, showToc, overflowY, ...viewed } = renderDefaults;

/** What a view of a short excerpt shows when nothing else is said: its text as it was written. */
export const viewDefaults = { ...viewed, typographer: false, linkify: false } satisfies RenderOptions;
